/*
 * Shows an object's next grade and starts its upgrade. The window itself holds only a weak
 * reference to the object; the next grade, its recipes and the checks on materials and decoration
 * points live in the shared CDItemUpgrade, which OpenItemUpgradeUI fills before anything here
 * reads it. Each showing fills it again, and changes to items update the counts in between. The
 * start button leads through a payment question to the request, the other button to a message with
 * the reason.
 */
#include "game/craft/upgrade/VtUIWindowItemUpgrade.h"

#include "core/tasks/VtTask.h"
#include "data/rules/CraftMath.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "game/craft/CDCraftingDetailSlot.h"
#include "game/craft/upgrade/CDItemUpgrade.h"
#include "game/craft/upgrade/VtRequestUpgrade.h"
#include "game/craft/VtUIItemMaterialSlot.h"
#include "game/craft/VtUILayoutCraftEntrySlot.h"
#include "game/craft/VtUIWindowCraftingDetail.h"
#include "game/field/model/CDFieldObject.h"
#include "game/items/ItemsChanged.h"
#include "game/items/slots/VtUICommonItemInfo.h"
#include "game/shop/VtUtilPrice.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_MessageBox.h"
#include "ui/layout/CenterRow.h"
#include "ui/layout/ListRows.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowItemUpgrade, VtUIWindow, FIELD(m_TopDataInfo), FIELD(m_ItemMaterialSlots), FIELD(OddPosition),
         FIELD(EvenPosition), FIELD(OpenCraftingLayout))
HANDLERS(VtUIWindowItemUpgrade, HANDLER(OnButton_Start_Upgrade), HANDLER(OnButton_Impossible_Upgrade))

void VtUIWindowItemUpgrade::OpenItemUpgradeUI(std::shared_ptr<CDFieldObject> object, bool IsOnlyUpdate) {
    // On a return here, the window keeps its previous object and data.
    if (!object || !object->ItemData() || !object->ItemData()->Upgradeable) return;
    currentObject = object;
    CDItemUpgrade::Get()->SetItemUpgradeUI(*object, *this);
    SetContext(CDItemUpgrade::Get());
    // OnShowBefore passes true, since the window is already on its way to being shown and must not
    // begin the mode again.
    if (!IsOnlyUpdate) VtUIMode::Begin(eVtUIMode::Upgrade_Ready, VtUIMode::useWindowTask);
}

void VtUIWindowItemUpgrade::UpdateUIByItemChange() { CDItemUpgrade::Get()->UpdateUIByItemChange(*this); }

// Returns 0 at the top grade, where there is no next row to read the materials from.
int32_t VtUIWindowItemUpgrade::CurrentUpgradeOpenRequireCount(int32_t itemId) const {
    const Row<DBC_ItemData> next = CDItemUpgrade::Get()->NextItemData();
    return next ? CountOf(itemId, next->ReqItemIdArray, next->ReqItemValueArray) : 0;
}

void VtUIWindowItemUpgrade::OnAwakeUI() {
    VtUIWindow::OnAwakeUI();
    ListenToItems(eVtUIMode::Upgrade_Ready, {this, &VtUIWindowItemUpgrade::UpdateUIByItemChange});
}

// Fills the window again, since the player may come back with new materials or money.
void VtUIWindowItemUpgrade::OnShowBefore() {
    VtUIWindow::OnShowBefore();
    // If the object no longer exists, lock() gives null and the call changes nothing.
    OpenItemUpgradeUI(currentObject.lock(), true);
    if (VtUIWindowCraftingDetail* list = VtUIMode::WindowCraftingDetail()) list->ReturnTo(currentObject.lock());
}

// Lists the recipes that OnShowBefore has just found again. OnHideAfter clears the list, so each
// showing starts from an empty one.
void VtUIWindowItemUpgrade::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    if (!OpenCraftingLayout) return;
    FillList<VtUILayoutCraftEntrySlot::ItemSlotData>(OpenCraftingLayout.Get(), false,
                                                     CDItemUpgrade::Get()->OpenCraftingList);
    CenterRow(*OpenCraftingLayout);
}

void VtUIWindowItemUpgrade::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    if (OpenCraftingLayout) OpenCraftingLayout->ClearLayout();
}

void VtUIWindowItemUpgrade::OnButton_Start_Upgrade() {
    const std::shared_ptr<CDFieldObject> object = currentObject.lock();
    const Row<DBC_ItemData> next = CDItemUpgrade::Get()->NextItemData();
    // The question's handler holds a shared pointer, so the object outlives the wait for the
    // answer. _UpgradeItem looks up the next grade again by itself; only the object is passed on.
    if (object && next)
        VtUtil::ConfirmPayment(next->BuyPriceType, next->BuyPriceValue,
                               {this, [object] { VtTask::Request(VtRequest::_UpgradeItem(object)); }});
}

// Gives only the first reason that applies, in the order top grade, materials, decoration points.
// A player who lacks both materials and points is told about the materials.
void VtUIWindowItemUpgrade::OnButton_Impossible_Upgrade() {
    const CDItemUpgrade& upgrade = *CDItemUpgrade::Get();
    if (!upgrade.NextItemData())
        VtString::MsgBox(Ref_MessageBox::ItemUpgrade_Max);
    else if (!upgrade.EnoughMaterial)
        VtString::MsgBox(Ref_MessageBox::ItemUpgrade_Failed);
    else if (!upgrade.IsRangeDecoPoint())
        VtString::MsgBox(Ref_MessageBox::Item_Upgrade_Deco_Failed);
}
