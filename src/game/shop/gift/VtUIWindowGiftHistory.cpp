/*
 * Loads the sent presents in pages and turns each reply into list rows. OnShowBefore connects
 * `gifts` to the scroll view together with a function that requests a page, and AddHistoryData
 * converts a page's entries and adds them to `gifts`. The shared CDGiftHistory carries the empty
 * state and its message.
 */
#include "game/shop/gift/VtUIWindowGiftHistory.h"

#include "core/tasks/VtTask.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/device/Device.h"
#include "game/server/IsLive.h"
#include "game/shop/gift/VtRequestGift.h"
#include "game/shop/gift/VtUILayoutGiftSlots.h"
#include "game/shop/goods/ShopRows.h"
#include "generated/enums/Ref_UIString.h"
#include "ui/layout/VtUILayoutScrollView.h"

DESCRIBE(CDGiftHistory, Context, OBSERVED(IsGiftHistoryEmpty), OBSERVED(EmptyMessage))
DESCRIBE(VtUIWindowGiftHistory, VtUIWindow, FIELD(LayoutScrollView), FIELD(ClippingRect))

void VtUIWindowGiftHistory::OnShowBefore() {
    VtUIWindow::OnShowBefore();
    SetContext(CDGiftHistory::Get());
    // The context is shared and outlives a single showing, so an empty state from last time is
    // cleared before any page has been added.
    CDGiftHistory::Get()->SetIsGiftHistoryEmpty(false);
    gifts.Connect(LayoutScrollView.Get(), [](ListPage page) {
        VtTask::Request(VtRequest::_GetPresentHistoryReq(page), VtTask::ALLOW_SAME_NAME);
    });
    gifts.Restart();
    gifts.Show(false);
    // When IsLive() is false, an empty result is added at once for the expected page, so the
    // window reaches its empty state without a reply.
    if (!IsLive()) AddHistoryData(gifts.Expect(), {});
}

void VtUIWindowGiftHistory::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    gifts.Restart();
}

void VtUIWindowGiftHistory::AddHistoryData(const ListPage& page, const GetPresentHistoryRes& data) {
    std::vector<PagedList::Row> rows;
    for (const UserPresentHistory& entry : data.histories) {
        const auto row = std::make_shared<GiftHistorySlotData>();
        row->m_history = entry;
        // If the reply has no profile for the receiver, the field stays empty, and the slot shows
        // a substitute name.
        if (const UserBriefProfile* receiver = data.receiverProfileInfo.Find(entry.receiverId))
            row->m_receiverProfileInfo = *receiver;
        row->Rect = ClippingRect;
        rows.push_back({&VtUILayoutGiftHistorySlot::type, row, std::to_string(entry.seq)});
    }
    gifts.AddPage(page, std::move(rows), data.histories.size());
    CDGiftHistory& history = *CDGiftHistory::Get();
    // Read after AddPage, so that the rows just added count.
    history.SetIsGiftHistoryEmpty(gifts.IsEmpty());
    history.SetEmptyMessage(VtString::Get(Device::Get().platform == DevicePlatform::IPhone
                                              ? Ref_UIString::Dsc_Gift_none_message_IOS
                                              : Ref_UIString::Dsc_Gift_none_message));
}
