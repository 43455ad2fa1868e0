#include "game/shop/gift/VtUIWindowGiftHistory.h"

#include "core/tasks/VtTask.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/device/Device.h"
#include "game/shop/gift/VtRequestGift.h"
#include "game/shop/gift/VtUILayoutGiftSlots.h"
#include "game/shop/goods/ShopRows.h"
#include "generated/enums/Ref_UIString.h"
#include "ui/layout/VtUILayoutScrollView.h"
#include "ui/layout/VtUILayoutSlots.h"

DESCRIBE(CDGiftHistory, Context, OBSERVED(IsGiftHistoryEmpty), OBSERVED(EmptyMessage))
DESCRIBE(VtUIWindowGiftHistory, VtUIWindow, FIELD(LayoutScrollView), FIELD(ClippingRect))

void VtUIWindowGiftHistory::OnShowBefore() {
    VtUIWindow::OnShowBefore();
    SetContext(CDGiftHistory::Get());
    offset = 0;
    bPaging = false;
    InitLayoutScroll();
    RequestPage();
}

void VtUIWindowGiftHistory::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    VerticalGroup = nullptr;
    if (LayoutScrollView) LayoutScrollView->ClearLayout();
}

// The paging slot has a group of its own, so that it stays below all rows.
void VtUIWindowGiftHistory::InitLayoutScroll() {
    VtUILayoutScrollView* view = LayoutScrollView.Get();
    if (!view) return;
    view->onLayoutEvent = {this, &VtUIWindowGiftHistory::OnLayoutEvent};
    view->InitBasePrefab(false);
    view->BeginLayoutScroll(eVtLayoutDir::Vertical, true);
    if (view->MainTopSpace() > 0) view->AddSpace(0, view->MainTopSpace());
    VerticalGroup = view->BeginVertical();
    view->EndVertical();
    view->BeginVertical();
    view->AddItem<VtUILayoutPagingSlot>(std::make_shared<VtUILayoutPagingSlot::SlotData>());
    view->EndVertical();
    if (view->MainBottomSpace() > 0) view->AddSpace(0, view->MainBottomSpace());
    view->EndLayoutScroll();
    view->RefreshScrollView(true);
    view->ApplyStartPosition();
}

// The queue drops the request while an earlier one is waiting or running.
void VtUIWindowGiftHistory::RequestPage() { VtTask::Request(VtRequest::_GetPresentHistoryReq(offset, limit)); }

void VtUIWindowGiftHistory::AddHistoryData(const GetPresentHistoryRes& data) {
    if (!IsShowWindow()) ShowWindow();
    bPaging = !data.histories.empty();
    CDGiftHistory& history = *CDGiftHistory::Get();
    history.SetIsGiftHistoryEmpty(!bPaging && offset == 0);
    history.SetEmptyMessage(VtString::Get(Device::Get().platform == DevicePlatform::IPhone
                                              ? Ref_UIString::Dsc_Gift_none_message_IOS
                                              : Ref_UIString::Dsc_Gift_none_message));
    if (!bPaging) return;
    offset += limit;
    UpdateLayoutScroll(data);
}

void VtUIWindowGiftHistory::UpdateLayoutScroll(const GetPresentHistoryRes& data) {
    if (!LayoutScrollView || !VerticalGroup) return;
    for (const UserPresentHistory& entry : data.histories) {
        const auto row = std::make_shared<GiftHistorySlotData>();
        row->history = entry;
        if (const UserBriefProfile* receiver = data.receiverProfileInfo.Find(entry.receiverId))
            row->receiverProfileInfo = *receiver;
        row->Rect = ClippingRect;
        const VtUILayout::Group line = LayoutScrollView->AttachHorizontal(VerticalGroup.get());
        LayoutScrollView->AttachItem(line.get(), VtUILayoutGiftHistorySlot::type, row);
    }
    LayoutScrollView->RefreshScrollView(true);
}

void VtUIWindowGiftHistory::OnLayoutEvent(eVtLayoutEvent layoutEvent, VtUILayoutItem*, VtUILayoutDrawItem* drawItem) {
    if (layoutEvent == eVtLayoutEvent::SpawnDrawItem && bPaging && drawItem &&
        drawItem->GetDrawData<VtUILayoutPagingSlot::SlotData>())
        RequestPage();
}
