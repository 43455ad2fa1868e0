/*
 * Searches for posts with one hashtag and lists them page by page. Open connects the list to a
 * request for this tag and asks for the first page, while the window may still be closed. AddPage
 * drops the posts that the player may not see, and opens the window once a post is left.
 */
#include "game/timeline/feed/VtUIWindowTimelineHashTagResult.h"

#include "core/tasks/VtTask.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/social/friends/CDFriend.h"
#include "game/social/friends/NimboFriendInfo.h"
#include "game/timeline/comments/VtUIWindowArticlePost.h"
#include "game/timeline/feed/ArticlePlace.h"
#include "game/timeline/feed/CDTimeline.h"
#include "game/timeline/feed/VtRequestTimeline.h"
#include "generated/enums/eVtWindowType.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/net/timeline.h"
#include "ui/layout/VtUILayoutScrollView.h"

DESCRIBE(VtUIWindowTimelineHashTagResult, VtUIWindow, FIELD(LayoutScrollView))

namespace {

// Whether the player may see a post. Posts for friends are only for players who follow each other.
bool IsForMe(const SharedArticle& article) {
    const CDUser* me = CDUser::Mine();
    if (article->openLevel != Article::OPEN_LEVEL_FRIEND || !me || article->authorId == me->Profile->UserID())
        return true;
    // A writer without friend info gives null, and the post is then left out.
    const auto writer = CDFriend::Get()->GetNimboFriendInfo(article->authorId);
    return writer && writer->IsBothFollow();
}

}  // namespace

VtUIWindowTimelineHashTagResult::VtUIWindowTimelineHashTagResult() : found(eVtWindowType::TimeLine_HashTagResult) {}

void VtUIWindowTimelineHashTagResult::Open(const Text& tag) {
    CDTimeline::Get()->SetSelectTag(tag);
    Text plain = tag;
    // Removes each "#", not just the first: "#cat" is requested as "cat". The context keeps the
    // tag as it was given.
    std::erase(plain, '#');
    found.Connect(LayoutScrollView.Get(), [plain](ListPage page) {
        VtTask::Request(VtRequest::_Timeline_GetArticleIdsByHashTagReq(plain, page), VtTask::ALLOW_SAME_NAME);
    });
    found.Restart();
    if (IsShowWindow()) found.Show(false);
    // A closed window doesn't show its list, so the first page has to be requested here.
    found.AskNext();
    if (VtUIWindowArticlePost* post = timelinePlace.getPost()) post->RevertPanelDepth();  // puts it below this window
}

void VtUIWindowTimelineHashTagResult::AddPage(const ListPage& page, std::vector<SharedArticle> articles,
                                              size_t received) {
    // The filter doesn't change received, so it can be larger than the number of posts passed on.
    std::erase_if(articles, [](const SharedArticle& article) { return !IsForMe(article); });
    if (!found.AddArticles(page, std::move(articles), received)) return;
    if (!found.GetRows().empty()) return ShowWindow();
    // If the filter removed all posts of the first page, the search goes on with the next page.
    // The message appears only when no pages are left.
    if (found.HasMore()) return found.AskNext();
    VtString::MsgBox(Ref_MessageBox::Timeline_Search_No_ResultBox);
    CloseWindow();
}

void VtUIWindowTimelineHashTagResult::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    SetContext(CDTimeline::Get());
    // The first rows were added before the window opened, so they are put on the screen here.
    found.Show(false);
}

void VtUIWindowTimelineHashTagResult::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    found.Restart();
}

void VtUIWindowTimelineHashTagResult::RemoveLayoutItem(const Text& articleId) {
    found.Remove(articleId);
    if (found.IsEmpty()) CloseWindow();
}

void VtUIWindowTimelineHashTagResult::RefreshBlockUser(const Text& playerId) {
    found.RemoveAuthor(playerId);
    if (found.IsEmpty()) CloseWindow();
}
