/*
 * Shows the boxes that VtLuckyBoxMgr selects for the list, and can scroll to one of them and point
 * at it. Opening the window only queues a VtTask_LuckyBoxList, and UpdateLayoutScroll builds the
 * rows. A focus request set beforehand waits in FocusIndicatorId until the list is filled, and is
 * then used up.
 */
#include "game/shop/lucky/VtUIWindowLuckyBox.h"

#include "core/tasks/VtTask.h"
#include "engine/asset/Fields.h"
#include "game/hud/VtUIWindowRoomTop.h"
#include "game/platform/VtHelpDeskManager.h"
#include "game/shop/lucky/VtLuckyBoxMgr.h"
#include "game/shop/lucky/VtUILayoutLuckyBoxSlot.h"
#include "game/startup/VtTask_HomeStart.h"
#include "ui/layout/VtUILayoutScrollView.h"
#include "ui/widgets/VtUtilUI.h"

DESCRIBE(VtUIWindowLuckyBox, VtUIWindow, FIELD(ShopItemLayout), FIELD(m_EmptyRootObj))
HANDLERS(VtUIWindowLuckyBox, HANDLER(OnButton_ItemGuide))

using Slot = VtUILayoutLuckyBoxSlot;

void VtUIWindowLuckyBox::FocusIndicatorByLuckyBoxID(int32_t lbid, eVtIndicatorOption option) {
    FocusIndicatorId = lbid;
    FocusIndicatorOption = option;
}

void VtUIWindowLuckyBox::OnShowBefore() {
    VtUIWindow::OnShowBefore();
    VtUIWindowRoomTop::ShowOwnMoney(true);
}

void VtUIWindowLuckyBox::OnShowAfter() {
    // Hides the empty mark until UpdateLayoutScroll knows whether there are boxes to show.
    VtUtil::SetActive(m_EmptyRootObj.Get(), false);
    VtTask::AddTaskAtNext(std::make_shared<VtTask_LuckyBoxList>(false));
}

void VtUIWindowLuckyBox::OnHideBefore() {
    VtUIWindow::OnHideBefore();
    VtUIWindowRoomTop::ShowOwnMoney(false);
}

void VtUIWindowLuckyBox::OnHideAfter() { ShopItemLayout->ClearLayout(); }

void VtUIWindowLuckyBox::UpdateLayoutScroll() {
    std::vector<std::shared_ptr<Slot::ItemSlotData>> rows;
    for (const LuckyBoxPtr& box : VtLuckyBoxMgr::Get()->GetLayoutScrollList())
        rows.push_back(std::make_shared<Slot::ItemSlotData>(box));
    VtUtil::SetActive(m_EmptyRootObj.Get(), rows.empty());
    ShopItemLayout->ClearLayout();
    if (!rows.empty()) ShopItemLayout->AutoSettingLayout(false, int(rows.size()), rows);
    // Must follow the filling of the layout, because it searches the layout's items for the box.
    SettingIndicator();
}

void VtUIWindowLuckyBox::SettingIndicator() {
    // Resetting the id makes the request work once, so a later refill doesn't scroll the list away
    // from where the player is. An id that isn't in the list is dropped as well. 0 means that
    // there is no request.
    const int32_t lbid = std::exchange(FocusIndicatorId, 0);
    if (lbid == 0) return;
    for (const VtUILayout::Item& item : ShopItemLayout->GetLayoutItems()) {
        Slot::ItemSlotData* row = item->GetDrawData<Slot::ItemSlotData>();
        if (!row || !row->IsEqualLBId(lbid)) continue;
        // Set on the row before scrolling, so that the cell drawn for this row finds the option in
        // its data.
        row->IndicatorOption = FocusIndicatorOption;
        ShopItemLayout->FocusLayoutRect(item.get(), eVtLayoutAlign::Center, 0);
        break;
    }
    for (Slot* slot : ShopItemLayout->FindDrawItems<Slot>(true, false)) slot->UpdateIndicator();
}

void VtUIWindowLuckyBox::UpdateLayoutTagInfo() {
    for (Slot* slot : ShopItemLayout->FindDrawItems<Slot>(true, false)) slot->UpdateTagInfo();
}

void VtUIWindowLuckyBox::OnButton_ItemGuide() {
    if (VtHelpDeskManager* helpDesk = VtHelpDeskManager::Get()) helpDesk->ShowItemRateGuide();
}
