/*
 * Sells a set either whole, at the set's own price less its sale rate, or one piece at a time.
 * OpenSetBuyInfo must come first, since the purchase methods work from the copy of the set that it
 * keeps, while the pieces are looked up by that set's id whenever they are needed. The scroll
 * layout spawns a cell for each piece, and the cell's buy button leads back to BuyPiece in the
 * window. Both ways of buying check the set's end date before asking for payment and once more
 * after the player agrees.
 */
#include "game/shop/sets/VtUIWindowShopSetBuyInfo.h"

#include "core/tasks/VtTask.h"
#include "engine/asset/Fields.h"
#include "engine/base/Format.h"
#include "engine/ui/Label.h"
#include "game/analytics/TallyPlayManager.h"
#include "game/analytics/TPRecords.h"
#include "game/items/slots/VtUIBaseItemSlotInfo.h"
#include "game/items/slots/VtUIItemIcon.h"
#include "game/items/VtUIWindowItemInfo.h"
#include "game/pictures/VtUIUrlImageLoader.h"
#include "game/pictures/VtUtilPicture.h"
#include "game/player/CDUser.h"
#include "game/shop/CDShop.h"
#include "game/shop/goods/ShopRows.h"
#include "game/shop/goods/VtRequestGoods.h"
#include "game/shop/goods/VtUIShopSlotInfo.h"
#include "game/shop/sets/SetBanners.h"
#include "game/shop/sets/SetContexts.h"
#include "game/shop/sets/VtRequestSets.h"
#include "game/shop/sets/VtUIWindowShopSetPreview.h"
#include "game/shop/VtUtilPrice.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_MessageBox.h"
#include "net/VtNetwork.h"
#include "ui/common/MessageBoxAnswers.h"
#include "ui/layout/VtUILayoutScrollView.h"
#include "ui/widgets/VtUIButton.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowShopSetBuyInfo, VtUIWindow, FIELD(ShopSetItemLayout), FIELD(m_UrlLoader), FIELD(m_PriceInfo),
         FIELD(m_BuyAllButton))
HANDLERS(VtUIWindowShopSetBuyInfo, HANDLER(OnButton_SetItemBuy), HANDLER(OnButton_ShowPreviewWindow))
DESCRIBE(VtUILayoutShopSetBuySlot, VtUILayoutDrawItem, FIELD(m_ShopSlotInfo), FIELD(m_ItemIcon), FIELD(m_BuyButton),
         FIELD(m_AmountLabel))
HANDLERS(VtUILayoutShopSetBuySlot, HANDLER(OnDrawItemClick), HANDLER(OnButton_ItemBuying))
DESCRIBE_EMPTY(VtUILayoutShopSetBonusSlot, VtUILayoutShopSetBuySlot)

static TPShopBuyInfo DescribeForAnalytics(int32_t setId, List<int32_t> pieces, int32_t total, bool isWholeSet) {
    return {.shopTabId = int32_t(Type_ShopTapType::SET),
            .totalPrice = total,
            .setId = setId,
            .isSelectAll = isWholeSet,
            .setItemIndexList = std::move(pieces)};
}

void VtUIWindowShopSetBuyInfo::OpenSetBuyInfo(int32_t shopSetId) {
    const UserShopSetInfo* set = CDShop::Get()->GetSetInfoByShopSetId(shopSetId);
    if (!set) return;
    // Kept as a copy, so the window doesn't depend on how long the shop's own record stays in
    // place.
    ShopSetInfo = *set;
    // The preview window binds this same shared context, so it must describe the set that was
    // opened last.
    CDShopSetBuy::Get()->SetBuyInfo(*set);
    SetContext(CDShopSetBuy::Get());
    ShowWindow();
    if (m_PriceInfo) m_PriceInfo->Show(*ShopSetInfo);
    VtUtil::SetProfileImage(ShopSetInfo->iconResName, m_UrlLoader.Get(), nullptr, false, true, {}, true);
    SetBuyItem_UpdateLayoutScroll();
}

// Looks the pieces up on each call instead of storing them, so a reload of the sets can't leave an
// old list in the window. Until a set has been opened, the lookup uses id 0.
const List<UserShopSetItem>& VtUIWindowShopSetBuyInfo::GetPieces() const {
    return GetSetPieces(ShopSetInfo ? ShopSetInfo->shopSetId : 0);
}

void VtUIWindowShopSetBuyInfo::SetBuyItem_UpdateLayoutScroll() {
    if (!ShopSetItemLayout) return;
    ShowBuyAllButton(IsWithinLimits());
    ShopSetItemLayout->BeginLayoutScroll(eVtLayoutDir::Vertical, true);
    // Two passes over the same list put the bonuses first and keep the order within each group.
    // For example, piece A, bonus B, piece C and bonus D are listed as B, D, A, C.
    for (const bool isBonus : {true, false})
        for (const UserShopSetItem& piece : GetPieces())
            if (IsBonusPiece(piece) == isBonus)
                ShopSetItemLayout->AddItem(isBonus ? VtUILayoutShopSetBonusSlot::type : VtUILayoutShopSetBuySlot::type,
                                           std::make_shared<ShopSetItemSlotData>(piece));
    ShopSetItemLayout->EndLayoutScroll();
    ShopSetItemLayout->RefreshScrollView(true);
    ShopSetItemLayout->ApplyStartPosition();
}

void VtUIWindowShopSetBuyInfo::ShowBuyAllButton(bool isShown) { VtUtil::SetActive(m_BuyAllButton.Get(), isShown); }

// Tests each piece with the amount that the set would add, not just with what the player owns now.
// The result is false if there is no player, and true if the set has no pieces.
bool VtUIWindowShopSetBuyInfo::IsWithinLimits() const {
    const CDUser* me = CDUser::Mine();
    return me && std::ranges::all_of(GetPieces(), [me](const UserShopSetItem& piece) {
               return me->IsEnoughLimitCount(piece.itemId, piece.itemValue);
           });
}

bool VtUIWindowShopSetBuyInfo::IsSUpdateLayoutScroll() const {
    return std::ranges::any_of(GetPieces(), [](const UserShopSetItem& piece) {
        // An item without a data row counts as having no limit.
        const Row<DBC_ItemData> item = DBC_ItemData::GetData(piece.itemId, false);
        return item && item->IsLimit;
    });
}

void VtUIWindowShopSetBuyInfo::ShowLimitedPopup(int32_t) {
    if (!IsWithinLimits()) VtString::MsgBox(Ref_MessageBox::Item_Get_Failed_Limit);
}

// Compares the end date with the server's time, so a wrong clock on the device changes nothing. A
// set that ends at exactly the current moment is already over, and a window without a set is
// treated the same way.
bool VtUIWindowShopSetBuyInfo::IsAvailableSetGoods() {
    if (ShopSetInfo && Date::FromUnixMilliseconds(ShopSetInfo->endDate) > VtNetwork::CalculateServerUtcNow())
        return true;
    // The sets are requested from the answer to the message, so the list doesn't change while the
    // player is still reading.
    VtString::MsgBox(Ref_MessageBox::Shop_Set_Timeover,
                     OnOkYes(this, [] { VtTask::Request(VtRequest::_Update_Get_SetGoods()); }));
    return false;
}

void VtUIWindowShopSetBuyInfo::OnButton_SetItemBuy() {
    if (!ShopSetInfo || !IsAvailableSetGoods()) return;
    // If no total can be worked out, the player isn't asked to pay and nothing is bought.
    if (const auto total = VtUtil::GetTotalPrice(1, ShopSetInfo->buyPriceValue, ShopSetInfo->saleRate))
        VtUtil::AskToPay(Ref_PriceType(ShopSetInfo->buyPriceType), *total, {this, [this] { Res_ItemBuying(); }});
}

void VtUIWindowShopSetBuyInfo::Res_ItemBuying() {
    // The payment question can stay open past the set's end date, so the earlier check in
    // OnButton_SetItemBuy isn't enough.
    if (!IsAvailableSetGoods()) return;
    List<int32_t> indexes;
    // The bonuses are included here, because the report lists everything that comes with the whole
    // set.
    for (const UserShopSetItem& piece : GetPieces()) indexes.push_back(piece.shopSetItemIndex);
    const int32_t total = VtUtil::GetPriceValue(ShopSetInfo->buyPriceValue, ShopSetInfo->saleRate);
    VtTask::Request(VtRequest::_Set_Item_Buying(
        ShopSetInfo->shopSetId, DescribeForAnalytics(ShopSetInfo->shopSetId, std::move(indexes), total, true)));
}

// Buys a single piece in the amount that the set holds. The price is worked out before the
// question, and the same total goes into the report after it.
void VtUIWindowShopSetBuyInfo::BuyPiece(const UserShopSetItem& piece) {
    if (!IsAvailableSetGoods()) return;
    const std::optional<int32_t> total = VtRequest::GetTotalPriceByItemBuy(0, piece.itemId, piece.itemValue);
    if (!total) return;
    // The piece is captured by value, because the reference comes from a cell's data, and the cell
    // may be despawned before the player answers.
    const auto buy = [this, piece, total] {
        if (!IsAvailableSetGoods()) return;
        VtRequest::GoodsOrder order{.place = Goods_BuyPlaceType::NormalShop_Inven,
                                    .itemId = piece.itemId,
                                    .itemValue = piece.itemValue,
                                    .shopSetId = piece.shopSetId};
        // A bonus piece is ordered without an analytics record. For other pieces the record holds
        // just this one index and is marked as not the whole set.
        if (!IsBonusPiece(piece))
            order.report = DescribeForAnalytics(piece.shopSetId, {piece.shopSetItemIndex}, *total, false);
        VtTask::Request(VtRequest::_Item_Buying(std::move(order)));
    };
    // The currency comes from the item's own row. The set's buyPriceType applies only when the
    // whole set is bought.
    VtUtil::AskToPay(DBC_ItemData::GetData(piece.itemId, true)->BuyPriceType, *total, {this, buy});
}

void VtUIWindowShopSetBuyInfo::OnButton_ShowPreviewWindow() {
    VtUIWindowShopSetPreview* preview = VtUIMode::WindowShopSetPreview();
    if (!preview || !ShopSetInfo) return;
    // The context is bound before SetPreviewWindow, which shows the window.
    preview->SetContext(CDShopSetBuy::Get());
    preview->SetPreviewWindow(ShopSetInfo->previewResName);
}

void VtUIWindowShopSetBuyInfo::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    // While the main shop mode is present, the list and the set's picture are kept. Otherwise both
    // are released here.
    if (VtUtil::IsExistModeNow({eVtUIMode::Shop_Main})) return;
    if (ShopSetItemLayout) ShopSetItemLayout->ClearLayout();
    if (m_UrlLoader) m_UrlLoader->ReleaseLoadedTexture();
}

// Returns the data only if both the item's row and m_ShopSlotInfo are there, so the callers can
// use the two without checking them again.
const ShopSetItemSlotData* VtUILayoutShopSetBuySlot::GetPiece() const {
    const ShopSetItemSlotData* data = GetDrawData<ShopSetItemSlotData>();
    return data && data->m_ItemData && m_ShopSlotInfo ? data : nullptr;
}

eVtLayoutSpawnResult VtUILayoutShopSetBuySlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    const ShopSetItemSlotData* data = GetPiece();
    if (!data) return eVtLayoutSpawnResult::None;
    const int32_t count = data->m_ShopSetItem.itemValue;
    // The slot info must receive this item before IsPossileBuying is read below, or the button
    // could reflect the item that the cell showed earlier.
    m_ShopSlotInfo->SetShopSlot(data->m_ItemData, count, false, Type_BuyMethodType::BUYINVENADD);
    VtUtil::SetEnable(m_BuyButton.Get(), m_ShopSlotInfo->IsPossileBuying);
    VtUtil::SetLabelText(m_AmountLabel.Get(), Format("x{0}", count));
    VtUtil::SetActive(m_AmountLabel.Get(), count > 1);
    if (m_ItemIcon) m_ItemIcon->SetItem(data->m_ItemData, 0, 0, GetListRect(*this));
    return eVtLayoutSpawnResult::None;
}

void VtUILayoutShopSetBuySlot::OnDespawnedDrawItem() {
    VtUILayoutDrawItem::OnDespawnedDrawItem();
    if (m_ItemIcon) m_ItemIcon->DespawnObject();
}

void VtUILayoutShopSetBuySlot::OnDrawItemClick() {
    const ShopSetItemSlotData* data = GetPiece();
    if (!data) return;
    if (!m_ShopSlotInfo->IsPossileBuying) return m_ShopSlotInfo->ShowConditions(1);
    if (VtUIWindowItemInfo* info = VtUIMode::WindowItemInfo())
        info->SetShowItemInfo({.Item_ID = data->m_ItemData->ItemId});
}

void VtUILayoutShopSetBuySlot::OnButton_ItemBuying() {
    const ShopSetItemSlotData* data = GetPiece();
    VtUIWindowShopSetBuyInfo* window = GetAbove<VtUIWindowShopSetBuyInfo>();
    // The condition is tested here too, so a purchase doesn't rely on the button having been
    // disabled.
    if (data && window && m_ShopSlotInfo->IsPossileBuying) window->BuyPiece(data->m_ShopSetItem);
}
