/*
 * Handles the input line for a comment, from typing to sending. OpenLine ties the draft to the
 * current article, and OnChangeInput passes the draft's state on to the counter and the button.
 * OnClickCommentWrite sends the text but leaves it in the line. OnWritten finishes the draft once
 * the comment is stored, so a failed request doesn't cost the player their text.
 */
#include "game/timeline/comments/VtUIWindowTimelineCommentWrite.h"

#include "core/settings/VtServerConstants.h"
#include "core/tasks/VtTask.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/UIInput.h"
#include "game/hud/CDLevelInfo.h"
#include "game/platform/VtPlatformMgr.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/timeline/feed/ArticlePlace.h"
#include "game/timeline/feed/CDTimeline.h"
#include "generated/enums/Ref_MessageBox.h"
#include "ui/widgets/VtUtilUI.h"

DESCRIBE(VtUIWindowTimelineCommentWrite, VtUIWindow, FIELD(CommentInput), FIELD(SendButton))
HANDLERS(VtUIWindowTimelineCommentWrite, HANDLER(OnChangeInput), HANDLER(OnClickCommentWrite))

void VtUIWindowTimelineCommentWrite::OpenLine() {
    // mCurArticle must be set before this call. Its ID is the draft's purpose, by which unsent
    // text is kept or dropped.
    draft.Open(CommentInput.Get(), {.purpose = mCurArticle->articleId,
                                    .limit = VtServerConstants::Get().TIMELINE_REPLY_TEXT_MAX(),
                                    .oneParagraph = true});
    OnChangeInput();
}

void VtUIWindowTimelineCommentWrite::OnChangeInput() {
    // The draft takes in the change first, since the values below are read from it.
    draft.OnChange();
    CDTimeline::Get()->SetRemainText(draft.CountLeft());
    CDTimeline::Get()->SetIsWriteComment(!draft.IsBlank());
    VtUtil::SetEnable(SendButton.Get(), !draft.IsBlank());
    EventExecuteUpdateInfo();
}

void VtUIWindowTimelineCommentWrite::OnClickCommentWrite() {
    const CDUser* me = CDUser::Mine();
    if (!me || !mCurArticle) return;
    VtPlatformMgr::Write_SummaryLog(eSummaryLog::timeline_writeComment, mCurArticle->authorId);
    const std::optional<std::string> words = draft.GetReady();
    if (!words) return;
    // If the author blocks the player, IsRefusedBy shows a message and closes this window.
    if (place.IsRefusedBy(mCurArticle->authorId, Ref_MessageBox::Blocked_User_Timeline_Reply_Failed)) return;
    WriteComment comment;
    // This is the ID of the player who writes the comment, not of the article's author.
    comment.authorId = me->Profile->UserID();
    comment.articleId = mCurArticle->articleId;
    comment.content = *words;
    comment.commenterNickname = me->Profile->NickName();
    comment.commenterLevel = me->LevelInfo->UserLevel();
    VtTask::Request(place.writeComment(comment));
}

void VtUIWindowTimelineCommentWrite::OnWritten(const Comment&) {
    draft.Finish();
    OnChangeInput();
    // If text remains after the draft is finished, the line keeps the focus so that the player can
    // go on typing.
    if (CommentInput && draft.IsBlank()) CommentInput->Select(false);
}
