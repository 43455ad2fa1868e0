/*
 * Takes the player from choosing a closed zone to sending the request that opens it.
 * ShowZoneOpenReady stores the zone id and begins the UI mode; OnShowBefore then loads the shared
 * CDUIZoneOpen for that id, and OnShowAfter binds it and fills the material list. The buttons pass
 * a price type and its price to OpenWith, which either shows a message or sends the request. The
 * id must be stored before the mode begins, because OnShowBefore reads it.
 */
#include "game/edit/zones/VtUIWindowZoneOpenReady.h"

#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "game/craft/VtUIItemMaterialSlot.h"
#include "game/edit/zones/CDUIZoneOpen.h"
#include "game/edit/zones/FocusZone.h"
#include "game/edit/zones/VtRequestZone.h"
#include "generated/data/DBC_ZoneList.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Ref_PriceType.h"
#include "ui/layout/CenterRow.h"
#include "ui/layout/ListRows.h"
#include "ui/widgets/VtUIChildWidgetAlign.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowZoneOpenReady, VtUIWindow, FIELD(LayoutScroll), FIELD(NoMaterials), FIELD(TopAlign))
HANDLERS(VtUIWindowZoneOpenReady, HANDLER(OnButton_OpenWithGold), HANDLER(OnButton_OpenWithCash),
         HANDLER(OnButton_OpenWithHeart), HANDLER(OnButton_OpenWithActionPoint))

void VtUIWindowZoneOpenReady::ShowZoneOpenReady(int32_t zoneID) {
    if (!VtUIMode::IsCanBegin(eVtUIMode::ZoneOpen) || !DBC_ZoneList::GetData(zoneID, true)) return;
    mCurrentZoneID = zoneID;
    VtUIMode::Begin(eVtUIMode::ZoneOpen, VtUIMode::useWindowTask);
}

int32_t VtUIWindowZoneOpenReady::CurrentZoneOpenRequireCount(int32_t itemId) const {
    const Row<DBC_ZoneList> zone = DBC_ZoneList::GetData(mCurrentZoneID, false);
    if (!zone) return 0;
    // For an absent id, find returns the end, so the index equals the number of ids. With two ids
    // and three counts, index 2 still holds a count, and only the Contains check below makes the
    // result 0. The null check covers an id that has no count.
    const int32_t* count =
        zone->ReqItemValueArray.At(std::ranges::find(zone->ReqItemIdArray, itemId) - zone->ReqItemIdArray.begin());
    return count && zone->ReqItemIdArray.Contains(itemId) ? *count : 0;
}

void VtUIWindowZoneOpenReady::OnShowBefore() {
    VtUIWindow::OnShowBefore();
    CDUIZoneOpen::Get()->InitZoneOpen(DBC_ZoneList::GetData(mCurrentZoneID, false));
    SetFocusZone(mCurrentZoneID);
}

void VtUIWindowZoneOpenReady::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    SetContext(CDUIZoneOpen::Get());
    FillList<VtUILayoutMaterialItemSlot::ItemSlotData>(LayoutScroll.Get(), false,
                                                       CDUIZoneOpen::Get()->ReqItemCollection);
    // Centring comes after FillList, because it needs the finished row of slots.
    if (LayoutScroll) CenterRow(*LayoutScroll);
    VtUtil::SetActive(NoMaterials.Get(), CDUIZoneOpen::Get()->ReqItemCollection.empty());
    if (TopAlign) TopAlign->ReAlign();
}

void VtUIWindowZoneOpenReady::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    ClearLayoutScrollView(true);
}

void VtUIWindowZoneOpenReady::ClearLayoutScrollView(bool withDrawData) {
    if (LayoutScroll) LayoutScroll->ClearLayout(withDrawData);
}

void VtUIWindowZoneOpenReady::OnButton_OpenWithGold() {
    OpenWith(Ref_PriceType::GOLD, CDUIZoneOpen::Get()->GoldValue());
}

void VtUIWindowZoneOpenReady::OnButton_OpenWithCash() {
    OpenWith(Ref_PriceType::CASH, CDUIZoneOpen::Get()->CashValue());
}

void VtUIWindowZoneOpenReady::OnButton_OpenWithHeart() {
    OpenWith(Ref_PriceType::HEART, CDUIZoneOpen::Get()->HeartValue());
}

void VtUIWindowZoneOpenReady::OnButton_OpenWithActionPoint() {
    OpenWith(Ref_PriceType::ACTIONPOINT, CDUIZoneOpen::Get()->ActionPointValue());
}

void VtUIWindowZoneOpenReady::OpenWith(Ref_PriceType priceType, int32_t priceValue) const {
    const CDUIZoneOpen& offer = *CDUIZoneOpen::Get();
    const bool isCash = priceType == Ref_PriceType::CASH;
    // Cash replaces the materials: it needs IsPassCash instead of IsReqItemAllOk. If the
    // conditions are met, IsPassCash is true and an item is missing, gold gets the no-item message
    // while cash sends the request. Unmet conditions are tested first, so they win over missing
    // items.
    if (!offer.IsOpenConditionOk() || (isCash && !offer.IsPassCash()))
        VtString::MsgBox(Ref_MessageBox::Zone_Open_Failed);
    else if (!isCash && !offer.IsReqItemAllOk())
        VtString::MsgBox(Ref_MessageBox::Zone_Open_Failed_No_Item);
    else
        VtRequest::Do_OpenZone(mCurrentZoneID, priceType, priceValue);
}
