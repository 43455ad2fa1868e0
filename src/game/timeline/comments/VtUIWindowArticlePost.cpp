/*
 * Shows one article with its comments and keeps the list in step with later changes. Open stores
 * the article, and ShowArticle then resets the list and asks for the first page, either at once or
 * from OnShowAfter if the window was hidden. Answers from the server can come late, so the methods
 * that receive them compare article IDs with mCurArticle before they touch the list. Comment rows
 * are found by comment number written as text, and their data is CommentData. WriteCommentNo
 * carries a newly written comment from OnWritten through the reload to AddComment, which
 * highlights it and scrolls to it.
 */
#include "game/timeline/comments/VtUIWindowArticlePost.h"

#include "core/settings/VtServerConstants.h"
#include "core/tasks/VtTask.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Panel.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/social/friends/VtUtilFriend.h"
#include "game/timeline/comments/VtUILayoutTimelineCommentSlot.h"
#include "game/timeline/feed/ArticleList.h"
#include "game/timeline/feed/ArticlePlace.h"
#include "game/timeline/feed/CDTimeline.h"
#include "game/timeline/feed/VtUIWindowTimelineHashTagResult.h"
#include "ui/layout/VtUILayoutScrollView.h"
#include "ui/widgets/VtUtilForeignText.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowArticlePost, VtUIWindowTimelineCommentWrite, FIELD(LayoutScrollView), FIELD(ListBox),
         FIELD(WriteBox))

namespace {

using Preference = ReadingHistory::PreferenceType;
using CommentData = VtUILayoutTimelineCommentSlot::CommentSlotData;
using MoreData = VtUILayoutTimelineCommentMoreSlot::CommentMoretSlotData;

constexpr int nAddDepth = 150;

// Comments that the player reported or discarded, and comments where a block exists with the
// commenter, get no row. AddComment still counts them as received.
bool IsListed(const Comment& comment) {
    return comment.preferenceType != Preference::REPORT && comment.preferenceType != Preference::DISCARD &&
           !VtUtil::IsBlockOrBlocker(comment.commenterId);
}

}  // namespace

// A window that is already shown gets no OnShowAfter, so ShowArticle must be called directly.
// Calling it in both cases would load the first page twice. The depth is set on every call,
// because the window may be reused with or without the hashtag list behind it.
void VtUIWindowArticlePost::Open(SharedArticle article) {
    if (!article) return;
    mCurArticle = std::move(article);
    RaisePanels(VtUIMode::WindowTimelineHashTagResult().IsShown());
    if (IsShowWindow())
        ShowArticle();
    else
        ShowWindow();
}

void VtUIWindowArticlePost::OnShowAfter() {
    VtUIWindowTimelineCommentWrite::OnShowAfter();
    SetContext(CDTimeline::Get());  // each login creates a new context
    ShowArticle();
}

// The order matters: Restart drops the rows of the previous article before the new rows are made,
// and OpenLine reads mCurArticle, which is why a missing article returns first. WriteCommentNo is
// cleared so that a number from the previous article can't match a comment of this one.
void VtUIWindowArticlePost::ShowArticle() {
    if (!mCurArticle) return;
    comments.Connect(LayoutScrollView.Get(),
                     [this](ListPage page) {
                         VtTask::Request(_LoadComments(place, mCurArticle->articleId, page), VtTask::ALLOW_SAME_NAME);
                     },
                     {.fullPage = size_t(VtServerConstants::Get().TIMELINE_REPLY_LOADING_COUNT()), .growsUp = true});
    comments.Restart();
    WriteCommentNo = -1;
    OpenLine();
    MakeRoomForLine(mCurArticle->canComment);
    articleRow = MakeArticleRow(mCurArticle, window);
    moreRow = {&VtUILayoutTimelineCommentMoreSlot::type, std::make_shared<MoreData>(place)};
    // The button for earlier comments stays away until an answer shows whether there are more.
    ShowHead(false);
    comments.Show(false);
    comments.AskNext();
}

void VtUIWindowArticlePost::MakeRoomForLine(bool canComment) {
    CDTimeline::Get()->SetIsShowWriteComment(canComment);
    if (!ListBox || !WriteBox) return;
    // The layout's own offset is stored once, and each later position is computed from it, so
    // repeated calls don't add up. With an offset of 80 and a WriteBox 60 high, the result is 80
    // if comments are allowed and 20 if not, however often articles are switched.
    if (!lineTop) lineTop = ListBox->bottom.absolute;
    ListBox->bottom.absolute = canComment ? *lineTop : *lineTop - WriteBox->GetHeight();
    ListBox->UpdateAnchors();
}

// mCurArticle is kept, because CurArticle() must still return the last article while the window is
// hidden.
void VtUIWindowArticlePost::OnHideAfter() {
    VtUIWindowTimelineCommentWrite::OnHideAfter();
    comments.Restart();
    RevertPanelDepth();
}

void VtUIWindowArticlePost::RaisePanels(bool isRaised) {
    // Only the difference between the wanted and the present state is applied. Going from normal
    // to raised gives 150 - 0 = 150, raised to raised gives 0, and raised to normal gives -150. So
    // repeated calls can't move the panels further.
    const int change = (isRaised ? nAddDepth : 0) - (bAddDepth ? nAddDepth : 0);
    bAddDepth = isRaised;
    if (change != 0)
        for (Panel* panel : GetNode().GetAllBelow<Panel>(true)) panel->SetDepth(panel->GetDepth() + change);
}

// Shows the article at the top of the list. If there are earlier comments, the button that loads them follows.
void VtUIWindowArticlePost::ShowHead(bool hasMore) {
    std::vector head{articleRow};
    if (hasMore) head.push_back(moreRow);
    comments.SetHead(std::move(head));
}

// Loads a page of comments. After a failure, the button for earlier comments stays, so that the player can try again.
Routine VtUIWindowArticlePost::_LoadComments(const ArticlePlace& place, Text articleId, ListPage page) {
    // During this wait the player may close the window or open another article. Therefore the
    // window is looked up again afterwards and its article compared with `articleId`, which is a
    // copy held by the routine.
    co_await place.getComments(articleId, page);
    VtUIWindowArticlePost* window = place.getPost();
    if (window && window->mCurArticle->articleId == articleId) window->ShowHead(window->comments.HasMore());
}

void VtUIWindowArticlePost::GetNextComment() { comments.AskNext(); }

// Turns received comments into rows. The text is tidied and limited in the row's copy, and the
// player's own comments take the photo from the local profile instead of the one received.
void VtUIWindowArticlePost::AddComment(const Text& articleId, const ListPage& page, const List<Comment>& received,
                                       int32_t commentCount) {
    if (!mCurArticle || mCurArticle->articleId != articleId) return;
    const CDUser* me = CDUser::Mine();
    std::vector<PagedList::Row> rows;
    for (const Comment& comment : received) {
        if (!IsListed(comment)) continue;
        auto data = std::make_shared<CommentData>(comment, place);
        data->mComment.content = VtUtil::Tidy(comment.content, VtServerConstants::Get().TIMELINE_REPLY_TEXT_MAX());
        if (me && comment.commenterId == me->Profile->UserID())
            data->mComment.profileUrl = me->Profile->MainProfileUrl();
        data->isNew = comment.commentNo == WriteCommentNo;
        rows.push_back({&VtUILayoutTimelineCommentSlot::type, data, std::to_string(comment.commentNo)});
    }
    // The number received is passed separately from the rows, since skipped comments must count
    // too. If 20 arrive and 3 are skipped, the list gets 17 rows but is told 20, so the page isn't
    // mistaken for a short last one. If the list turns the page down, the head, the scroll
    // position and the count stay as they are.
    if (!comments.AddPage(page, std::move(rows), received.size())) return;
    ShowHead(comments.HasMore());
    FocusWriteComment();
    RefreshArticleCommentCount(commentCount);
}

void VtUIWindowArticlePost::RefreshArticleCommentCount(int32_t count) {
    if (!mCurArticle) return;
    // mCurArticle is shared, so other holders of the same article see the new count too. A count
    // below zero becomes 0.
    mCurArticle->commentCount = std::max(count, 0);
    VtTimelineMgr::Get()->ShowChanges(*mCurArticle);
}

void VtUIWindowArticlePost::FocusWriteComment() {
    // The number is taken and cleared in one step, so the comment is highlighted and scrolled to
    // once, even if it isn't among the loaded rows.
    const int32_t number = std::exchange(WriteCommentNo, -1);
    const PagedList::Row* row = number < 0 ? nullptr : comments.Find(std::to_string(number));
    if (row && LayoutScrollView) LayoutScrollView->FocusLayoutRect(row->item.get(), eVtLayoutAlign::Bottom, 0);
}

// Loads the first page again. It has the new comment, and also the latest comments by other players.
void VtUIWindowArticlePost::OnWritten(const Comment& comment) {
    // The base class finishes the draft even if the player has moved on to another article. Only
    // the reload depends on the article.
    VtUIWindowTimelineCommentWrite::OnWritten(comment);
    if (!mCurArticle || mCurArticle->articleId != comment.articleId) return;
    // Must be set before the reload, because AddComment compares each comment with it.
    WriteCommentNo = comment.commentNo;
    comments.Reload();
}

// Updating the displayed article and its comments

void VtUIWindowArticlePost::RemoveComment(const Comment& comment) {
    // The count goes down only if a row was really removed, so a second call for the same comment
    // changes nothing.
    if (mCurArticle && mCurArticle->articleId == comment.articleId &&
        comments.Remove(std::to_string(comment.commentNo)))
        RefreshArticleCommentCount(mCurArticle->commentCount - 1);
}

void VtUIWindowArticlePost::SetLoved(const Comment& comment, bool isLoved) {
    const PagedList::Row* row = comments.Find(std::to_string(comment.commentNo));
    if (!row || !mCurArticle || mCurArticle->articleId != comment.articleId) return;
    Comment& shown = static_cast<CommentData&>(*row->data).mComment;
    // Without this check, a repeated call would count the same heart twice. Starting from 4
    // hearts, the first call with `isLoved` gives 5, and a second one returns here.
    if (isLoved == (shown.preferenceType == Preference::LOVE)) return;
    shown.preferenceType = isLoved ? Preference::LOVE : Preference::NONE;
    UpdateCommentLoveCount(comment.articleId, comment.commentNo, std::max(0, shown.loveCount + (isLoved ? 1 : -1)));
}

void VtUIWindowArticlePost::UpdateCommentLoveCount(const Text& articleId, int32_t commentNo, int32_t loveCount) {
    const PagedList::Row* row = comments.Find(std::to_string(commentNo));
    if (!row || !mCurArticle || mCurArticle->articleId != articleId) return;
    static_cast<CommentData&>(*row->data).mComment.loveCount = loveCount;
    // A row has an item only while the list has made one for it. Otherwise, changing the data is
    // enough.
    if (auto* cell = row->item ? row->item->GetDrawItem<VtUILayoutTimelineCommentSlot>() : nullptr)
        cell->UpdateSlotInfo();
}

void VtUIWindowArticlePost::RefreshBlockUser(const Text& playerId) {
    if (mCurArticle && mCurArticle->authorId == playerId) return CloseWindow();
    // Only loaded comments can be counted here. With a count of 12 and 3 rows removed, the article
    // shows 9.
    const size_t removed =
        comments.RemoveIf<CommentData>([&](const CommentData& data) { return data.mComment.commenterId == playerId; });
    if (removed > 0) RefreshArticleCommentCount(mCurArticle->commentCount - int32_t(removed));
}

void VtUIWindowArticlePost::UpdateMyProfileUrl(const Text& Url) {
    const CDUser* me = CDUser::Mine();
    if (!me) return;
    for (const PagedList::Row& row : comments.GetRows()) {
        Comment& comment = static_cast<CommentData&>(*row.data).mComment;
        if (comment.commenterId != me->Profile->UserID()) continue;
        comment.nickname = me->Profile->NickName();
        comment.profileUrl = Url;
    }
    comments.Show(true);
}
