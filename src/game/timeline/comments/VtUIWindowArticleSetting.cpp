/*
 * Opens a menu for either an article or a comment and sends the request that the player confirms.
 * Both public Open methods set one of mArticle and mComment and clear the other, then pass the
 * writer to the private Open, which decides the buttons. A click goes through Ask, which picks the
 * article or comment request according to which of the two is set. The requests come from `place`,
 * where a null function means that the place doesn't offer the choice.
 */
#include "game/timeline/comments/VtUIWindowArticleSetting.h"

#include "core/tasks/VtTask.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Button.h"
#include "game/platform/VtMailSender.h"
#include "game/player/Me.h"
#include "game/timeline/comments/CDTimelineSetting.h"
#include "game/timeline/feed/ArticlePlace.h"
#include "generated/enums/Ref_MessageBox.h"
#include "ui/common/MessageBoxAnswers.h"
#include "ui/widgets/VtUIChildWidgetAlign.h"
#include "ui/widgets/VtUtilUI.h"

DESCRIBE(VtUIWindowArticleSetting, VtUIWindow, FIELD(Box), FIELD(Buttons), FIELD(Button_UserReport))
HANDLERS(VtUIWindowArticleSetting, HANDLER(OnClickDelete), HANDLER(OnClickHide), HANDLER(OnClickReport),
         HANDLER(OnClickUserReport), HANDLER(OnClickShare))

void VtUIWindowArticleSetting::Open(const SharedArticle& article) {
    if (!article) return;
    mArticle = article;
    mComment.reset();
    const bool isFromOperators =
        article->type == Article::Type::ADMIN_TEXT || article->type == Article::Type::ADMIN_IMAGE;
    Open(article->authorId, article->nickname, isFromOperators);
}

void VtUIWindowArticleSetting::Open(const Comment& comment) {
    mArticle = nullptr;
    mComment = comment;
    Open(comment.commenterId, comment.nickname, false);
}

// The player can delete only their own texts, and can hide or report only those of others.
// Articles from the operators can't be deleted or reported here, but can be hidden where the place
// allows it. Reporting the writer also needs a nickname, since the report is made by name.
void VtUIWindowArticleSetting::Open(const Text& writerId, const Text& nickname, bool isFromOperators) {
    const bool isMine = IsMe(writerId);
    writerName = nickname;
    const std::shared_ptr<CDTimelineSetting> menu = CDTimelineSetting::Get();
    menu->SetIsShare(false);
    menu->SetIsDelete(isMine && !isFromOperators);
    menu->SetIsHide(!isMine && place.hide);
    menu->SetIsReport(!isMine && !isFromOperators && place.report);
    VtUtil::SetActive(Button_UserReport.Get(), !isMine && !isFromOperators && !nickname.empty());
    SetContext(menu);
    ShowWindow();
    FitBox();
}

void VtUIWindowArticleSetting::FitBox() {
    constexpr int margins = 150;
    if (!Box || !Buttons) return;
    // The buttons are aligned first, because the box takes its height from the result. Buttons 240
    // high give a box of 240 + 150 = 390.
    Buttons->ReAlign();
    Box->SetHeight(Buttons->Get<UIWidget>()->GetHeight() + margins);
}

void VtUIWindowArticleSetting::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    mArticle = nullptr;
    mComment.reset();
}

// The answer comes later, when the menu may be closed and OnHideAfter may have cleared mArticle
// and mComment. So the handlers hold copies of the ID or the comment. If neither is set, no
// question appears.
void VtUIWindowArticleSetting::Ask(Ref_MessageBox question, ArticleRequest aboutArticle, CommentRequest aboutComment) {
    if (mArticle)
        VtString::MsgBox(question, OnOkYes(this, [=, id = mArticle->articleId] { VtTask::Request(aboutArticle(id)); }));
    else if (mComment)
        VtString::MsgBox(question, OnOkYes(this, [=, comment = *mComment] { VtTask::Request(aboutComment(comment)); }));
}

void VtUIWindowArticleSetting::OnClickDelete() {
    // An article with comments gets a question that mentions them. A comment always gets the plain
    // one, because mArticle is null then.
    const bool hasComments = mArticle && mArticle->commentCount != 0;
    Ask(hasComments ? Ref_MessageBox::Timeline_Delete_Include_Reply_Ask : Ref_MessageBox::Timeline_Delete_Ask,
        place.remove, place.removeComment);
}

void VtUIWindowArticleSetting::OnClickHide() {
    // The guild's board has no function for hiding, and a null function must never reach Ask,
    // which would call it after the answer.
    if (place.hide) Ask(Ref_MessageBox::Timeline_Hide_Ask, place.hide, place.hideComment);
}

void VtUIWindowArticleSetting::OnClickReport() {
    if (place.hide) Ask(Ref_MessageBox::Timeline_Report_Ask, place.report, place.reportComment);
}

void VtUIWindowArticleSetting::OnClickUserReport() {
    if (!writerName.empty()) VtUserReporter::AskToReport(writerName);
}

void VtUIWindowArticleSetting::CloseFor(const Text& articleId) {
    if (mArticle && mArticle->articleId == articleId) CloseWindow();
}

void VtUIWindowArticleSetting::CloseFor(const Comment& comment) {
    // Both the article and the number must match for the menu to be about the same comment.
    if (mComment && mComment->articleId == comment.articleId && mComment->commentNo == comment.commentNo) CloseWindow();
}
