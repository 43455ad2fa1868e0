/*
 * Shows the timeline's notices in a paged list. OnAwakeUI gives the list a function that requests
 * a page, and AddPlayerNotice turns the notices received for a page into rows. The mark for an
 * empty list is kept in CDTimeline, not in the list, so code that changes the rows has to set it
 * again, as AddPlayerNotice and RefreshBlockUser do.
 */
#include "game/timeline/notices/VtUIWindowTimelineActivity.h"

#include "core/tasks/VtTask.h"
#include "engine/asset/Fields.h"
#include "game/server/IsLive.h"
#include "game/social/friends/VtUtilFriend.h"
#include "game/timeline/comments/VtRequestComment.h"
#include "game/timeline/feed/CDTimeline.h"
#include "game/timeline/notices/VtUILayoutTimelinePlayerNoticeSlot.h"
#include "ui/layout/VtUILayoutScrollView.h"

DESCRIBE(VtUIWindowTimelineActivity, VtUIWindow, FIELD(LayoutScrollView))

void VtUIWindowTimelineActivity::OnAwakeUI() {
    VtUIWindow::OnAwakeUI();
    notices.Connect(LayoutScrollView.Get(), [](ListPage page) {
        VtTask::Request(VtRequest::_Timeline_GetPlayerNotices(page), VtTask::ALLOW_SAME_NAME);
    });
}

void VtUIWindowTimelineActivity::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    SetContext(CDTimeline::Get());
    // Without a live server no page is requested, so the list counts as empty at once. Otherwise
    // the mark stays off until AddPlayerNotice knows better.
    CDTimeline::Get()->SetIsNoticeEmpyt(!IsLive());
    notices.Restart();
    if (IsLive()) notices.Show(false);
}

void VtUIWindowTimelineActivity::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    notices.Restart();
}

void VtUIWindowTimelineActivity::AddPlayerNotice(const ListPage& page, const List<PlayerNotice>& received) {
    List<PlayerNotice> sorted = received;
    // Newest first; notices with the same modTime keep the order in which they were received.
    std::ranges::stable_sort(sorted, std::greater(), &PlayerNotice::modTime);
    std::vector<PagedList::Row> rows;
    for (const PlayerNotice& notice : sorted)
        if (notice.noticeGroup == PlayerNotice::NoticeGroup::TIMELINE &&
            !VtUtil::IsBlockOrBlocker(notice.noticePlayerId))
            rows.push_back({&VtUILayoutTimelinePlayerNoticeSlot::type,
                            std::make_shared<VtUILayoutTimelinePlayerNoticeSlot::SlotData>(notice),
                            std::to_string(notice.noticeSeq)});
    // The last argument counts the notices before filtering. If 20 arrive and 5 are dropped, the
    // list gets 15 rows and the number 20.
    notices.AddPage(page, std::move(rows), received.size());
    CDTimeline::Get()->SetIsNoticeEmpyt(notices.IsEmpty());
}

void VtUIWindowTimelineActivity::RefreshBlockUser(const Text& playerId) {
    using SlotData = VtUILayoutTimelinePlayerNoticeSlot::SlotData;
    notices.RemoveIf<SlotData>([&](const SlotData& row) { return row.mNotice.noticePlayerId == playerId; });
    CDTimeline::Get()->SetIsNoticeEmpyt(notices.IsEmpty());
}
