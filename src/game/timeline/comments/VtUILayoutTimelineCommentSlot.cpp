/*
 * Draws one comment in a list and passes the player's clicks on to the place that the comment
 * belongs to. The slots are filled when they spawn and cleared when they despawn, so everything
 * that must last is kept in the slot data, not in the widgets. Each handler fetches that data anew
 * and does nothing if there is none. Going through the place lets the same slot serve different
 * boards. A second, smaller slot asks the window for more comments.
 */
#include "game/timeline/comments/VtUILayoutTimelineCommentSlot.h"

#include "core/tasks/VtTask.h"
#include "engine/asset/Fields.h"
#include "engine/asset/Messages.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "game/server/IsLive.h"
#include "game/social/profile/VtUIFace.h"
#include "game/timeline/comments/VtUIWindowArticlePost.h"
#include "game/timeline/feed/ArticlePlace.h"
#include "game/timeline/feed/VtUIWindowTimelineSympathyList.h"
#include "generated/enums/Ref_MessageBox.h"
#include "ui/widgets/VtUIChildWidgetAlign.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/widgets/WriteTime.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUILayoutTimelineCommentSlot, VtUILayoutDrawItem, FIELD(photo), FIELD(UserName), FIELD(WriteDate),
         FIELD(Content), FIELD(LikeCount), FIELD(Bg), FIELD(LikeOn), FIELD(LikeOff), FIELD(LikeLine))
HANDLERS(VtUILayoutTimelineCommentSlot, HANDLER(OnClickLike), HANDLER(OnClickGetLoveUser), HANDLER(OnCkickOpenProfile),
         HANDLER(OnCkickSetting))
DESCRIBE_EMPTY(VtUILayoutTimelineCommentMoreSlot, VtUILayoutDrawItem)
HANDLERS(VtUILayoutTimelineCommentMoreSlot, HANDLER(OnClickMore))

namespace {

using Preference = ReadingHistory::PreferenceType;

// Both are heights: the least that a slot may have, and the part of a slot that isn't the
// comment's text.
constexpr int leastHeight = 118, aroundWords = 80;
constexpr float newSeconds = 1.6f;
constexpr Color NewColor(1, 0.9f, 0.55f, 1), DefaultColor(1);

}  // namespace

eVtLayoutSpawnResult VtUILayoutTimelineCommentSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    CommentSlotData* data = GetDrawData<CommentSlotData>();
    if (!data) return eVtLayoutSpawnResult::None;
    const Comment& comment = data->mComment;
    if (photo)
        photo->Show({.playerId = comment.commenterId,
                     .nickname = comment.nickname,
                     .photo = comment.profileUrl,
                     .level = comment.level});
    VtUtil::SetLabelText(UserName.Get(), comment.nickname);
    ShowWriteTime(WriteDate.Get(), comment.regTime);
    VtUtil::SetLabelText(Content.Get(), comment.content);
    UIWidget* widget = Get<UIWidget>();
    // Must follow the setting of the text, whose size it measures. A text 20 high needs 80 + 20 =
    // 100 and gets the minimum of 118; a text 90 high gets 170.
    if (widget && Content) widget->SetHeight(std::max(leastHeight, aroundWords + int(Content->GetTextSize().y)));
    UpdateSlotInfo();
    // A reused slot may still have the highlight of an earlier comment, so the colour is reset
    // before a new highlight can start.
    VtUtil::SetWidgetColor(Bg.Get(), DefaultColor);
    // Reads the flag and clears it in one step. The highlight thus plays once and not again when
    // the player scrolls back to the comment.
    if (std::exchange(data->isNew, false)) ExecuteNewTween();
    // The height depends on the text, so the list has to update the slot's rectangle.
    return eVtLayoutSpawnResult::UpdateRect;
}

void VtUILayoutTimelineCommentSlot::OnDespawnedDrawItem() {
    VtUILayoutDrawItem::OnDespawnedDrawItem();
    if (photo) photo->Clear();
}

void VtUILayoutTimelineCommentSlot::UpdateSlotInfo() {
    const CommentSlotData* data = GetDrawData<CommentSlotData>();
    if (!data) return;
    const bool isLoved = data->mComment.preferenceType == Preference::LOVE;
    VtUtil::SetActive(LikeOn.Get(), isLoved);
    VtUtil::SetActive(LikeOff.Get(), !isLoved);
    VtUtil::SetLabelText(LikeCount.Get(), std::to_string(data->mComment.loveCount));
    // The number may have become wider or narrower, for example from 9 to 10, so the row is
    // aligned after the text is set.
    if (LikeLine) LikeLine->ReAlign();
}

void VtUILayoutTimelineCommentSlot::ExecuteNewTween() {
    if (!Bg) return;
    VtUtil::SetWidgetColor(Bg.Get(), NewColor);
    VtUtil::FadeWidget(*Bg, DefaultColor, newSeconds);
}

void VtUILayoutTimelineCommentSlot::OnClickLike() {
    const CommentSlotData* data = GetDrawData<CommentSlotData>();
    if (!data || !RequireServer()) return;
    const Comment& comment = data->mComment;
    const ArticlePlace& place = data->mPlace;
    // If the comment's writer is refused, the whole post is closed and no request is sent.
    if (place.IsRefusedBy(comment.playerId, Ref_MessageBox::Blocked_User_Timeline_Reply_Like_Failed))
        return VtUIWindow::CloseWindow(place.getPost());
    // Worked out before SetLoved runs, because comment refers to the slot's own data, which that
    // call may change.
    const bool loveOrNot = comment.preferenceType != Preference::LOVE;
    VtTask::Request(place.preferComment(comment, loveOrNot), VtTask::ALLOW_SAME_NAME);
    // Shows the new state at once instead of waiting for the reply.
    place.SetLoved(comment, loveOrNot);
}

void VtUILayoutTimelineCommentSlot::OnClickGetLoveUser() {
    const CommentSlotData* data = GetDrawData<CommentSlotData>();
    // The list opens only in the live mode, at places that have such lists, and if at least one
    // player loves the comment.
    if (!data || !IsLive() || !data->mPlace.hasReaderLists || data->mComment.loveCount <= 0) return;
    if (VtUIWindowTimelineSympathyList* window = VtUIMode::WindowTimelineSympathyList())
        window->Open(data->mComment.articleId, data->mComment.commentNo);
}

void VtUILayoutTimelineCommentSlot::OnCkickOpenProfile() {
    if (photo) photo->OnClick_Face();
}

void VtUILayoutTimelineCommentSlot::OnCkickSetting() {
    const CommentSlotData* data = GetDrawData<CommentSlotData>();
    if (data) data->mPlace.openMenu(data->mComment);
}

void VtUILayoutTimelineCommentMoreSlot::OnClickMore() {
    const CommentMoretSlotData* data = GetDrawData<CommentMoretSlotData>();
    // Without data the window is null as well, so one test covers both cases.
    if (VtUIWindowArticlePost* window = data ? data->mPlace.getPost() : nullptr) window->GetNextComment();
}
