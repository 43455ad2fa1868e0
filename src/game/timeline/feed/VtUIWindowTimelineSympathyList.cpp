/*
 * One window serves three lists: who loves a post, who loves a comment, and who has shared a post.
 * The Open methods differ in the request they hand to Start, which sets the titles, empties the
 * list and asks for the first page. The pages come in through SetLovePlayers, which opens the
 * window. Titles and count are kept in CDTimeline, the window's context.
 */
#include "game/timeline/feed/VtUIWindowTimelineSympathyList.h"

#include "core/tasks/VtTask.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Label.h"
#include "game/social/friends/VtUtilFriend.h"
#include "game/social/profile/VtUIFace.h"
#include "game/timeline/feed/CDTimeline.h"
#include "game/timeline/feed/VtRequestTimeline.h"
#include "generated/enums/Ref_UIString.h"
#include "ui/layout/VtUILayoutScrollView.h"
#include "ui/widgets/VtUtilUI.h"

DESCRIBE(VtUIWindowTimelineSympathyList, VtUIWindow, FIELD(LayoutScrollView))
DESCRIBE(VtUILayoutTimelineSympthUserSlot, VtUILayoutDrawItem, FIELD(Face), FIELD(nickname))

using SlotData = VtUILayoutTimelineSympthUserSlot::SlotData;

void VtUIWindowTimelineSympathyList::Start(bool isLove, std::function<void(ListPage)> request) {
    CDTimeline& timeline = *CDTimeline::Get();
    timeline.SetSympathy_title(VtString::Get(isLove ? Ref_UIString::Btn_sympathy : Ref_UIString::Btn_post_share));
    timeline.SetSympathy_ea(VtString::Get(isLove ? Ref_UIString::Title_Quantity_unit_01 : Ref_UIString::Title_Count));
    timeline.SetIsSympathyIcon(isLove);
    // The list is connected anew each time, because the request contains the ids of the post or
    // comment.
    players.Connect(LayoutScrollView.Get(), std::move(request));
    players.Restart();
    // An open window shows the emptied list at once. A closed one shows it in OnShowAfter, after
    // the first page has arrived.
    if (IsShowWindow()) players.Show(false);
    players.AskNext();
}

void VtUIWindowTimelineSympathyList::Open(const Text& articleId) {
    // The id is captured by value, because later pages are requested long after this method has
    // returned.
    Start(true, [=](ListPage page) {
        VtTask::Request(VtRequest::_Timeline_GetLoveReaders(articleId, page), VtTask::ALLOW_SAME_NAME);
    });
}

void VtUIWindowTimelineSympathyList::Open(const Text& articleId, int32_t commentNo) {
    Start(true, [=](ListPage page) {
        VtTask::Request(VtRequest::_Timeline_GetLoveCommentReaders(articleId, commentNo, page),
                        VtTask::ALLOW_SAME_NAME);
    });
}

void VtUIWindowTimelineSympathyList::OpenShare(const Text& articleId) {
    Start(false, [=](ListPage page) {
        VtTask::Request(VtRequest::_Timeline_GetSharingReaders(articleId, page), VtTask::ALLOW_SAME_NAME);
    });
}

void VtUIWindowTimelineSympathyList::SetLovePlayers(const ListPage& page, const List<BriefPlayer>& received,
                                                    int32_t count) {
    std::vector<PagedList::Row> rows;
    for (const BriefPlayer& player : received)
        if (!VtUtil::IsBlockOrBlocker(player.playerId))
            rows.push_back({&VtUILayoutTimelineSympthUserSlot::type, std::make_shared<SlotData>(player)});
    // The size is the one before blocked players were left out: of 20 players with 3 blocked, 17
    // rows are added but 20 count as received. If the list turns the page down, the count and the
    // window stay as they are.
    if (!players.AddPage(page, std::move(rows), received.size())) return;
    CDTimeline::Get()->SetLoveUserCount(count);
    ShowWindow();
}

void VtUIWindowTimelineSympathyList::RefreshBlockUser(const Text& playerId) {
    const size_t removed =
        players.RemoveIf<SlotData>([&](const SlotData& row) { return row.player.playerId == playerId; });
    CDTimeline& timeline = *CDTimeline::Get();
    // If the player isn't in the loaded rows, nothing is subtracted. The cast keeps the
    // subtraction signed, so that max can catch a result below 0.
    timeline.SetLoveUserCount(std::max(0, timeline.LoveUserCount() - int32_t(removed)));
}

void VtUIWindowTimelineSympathyList::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    SetContext(CDTimeline::Get());
    players.Show(false);
}

void VtUIWindowTimelineSympathyList::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    players.Restart();
}

eVtLayoutSpawnResult VtUILayoutTimelineSympthUserSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    const SlotData* data = GetDrawData<SlotData>();
    if (!data) return eVtLayoutSpawnResult::None;
    const BriefPlayer& player = data->player;
    VtUtil::SetLabelText(nickname.Get(), player.nickname);
    if (Face)
        Face->Show({.playerId = player.playerId,
                    .nickname = player.nickname,
                    .photo = player.profileUrl,
                    .level = player.level});
    return eVtLayoutSpawnResult::None;
}

void VtUILayoutTimelineSympthUserSlot::OnDespawnedDrawItem() {
    VtUILayoutDrawItem::OnDespawnedDrawItem();
    if (Face) Face->Clear();
}

void VtUILayoutTimelineSympthUserSlot::OnClick() {
    VtUILayoutDrawItem::OnClick();
    // A tap anywhere on the row acts like a tap on the face.
    if (Face) Face->OnClick_Face();
}
