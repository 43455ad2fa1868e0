/*
 * Keeps two paged lists of posts behind one scroll view, and shows the one that the toggle
 * selects. Each list asks for its pages through the place's getPage, and the answers come in
 * through AddPage with the same isMine flag. The toggle is read afresh whenever a tab is shown or
 * tested, so it has to be set before ShowTab. Whether the open tab is empty is passed to
 * CDTimeline, the window's context.
 */
#include "game/timeline/feed/VtUIWindowArticleList.h"

#include "core/tasks/VtTask.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Toggle.h"
#include "game/platform/VtPlatformMgr.h"
#include "game/timeline/feed/ArticlePlace.h"
#include "game/timeline/feed/CDTimeline.h"
#include "generated/enums/eVtWindowType.h"
#include "ui/layout/VtUILayoutScrollView.h"

DESCRIBE(VtUIWindowArticleList, VtUIWindow, FIELD(ArticleScrollView), FIELD(ToggleArticleAll))
HANDLERS(VtUIWindowArticleList, HANDLER(RefrestList), HANDLER(OnClickArticleListType), HANDLER(OnButton_Write))

VtUIWindowArticleList::VtUIWindowArticleList(const ArticlePlace& place, eVtWindowType window)
    : place(place), all(window), mine(window) {}

void VtUIWindowArticleList::OnAwakeUI() {
    VtUIWindow::OnAwakeUI();
    const auto connect = [this](ArticleList& list, bool isMine) {
        // getPage and isMine are copied into the callback, so it holds no pointer to the window.
        list.Connect(ArticleScrollView.Get(), [getPage = place.getPage, isMine](ListPage page) {
            VtTask::Request(getPage(page, isMine), VtTask::ALLOW_SAME_NAME);
        });
    };
    connect(all, false);
    connect(mine, true);
}

void VtUIWindowArticleList::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    SetContext(CDTimeline::Get());
    VtPlatformMgr::Write_SummaryLog(eSummaryLog::socialAction_clickTimeline);
    CDTimeline::Get()->SetRefresh(true);
    RefrestList();
}

void VtUIWindowArticleList::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    all.Restart();
    mine.Restart();
    VtTimelineMgr::Get()->ArticleClear();
}

void VtUIWindowArticleList::RefrestList() {
    all.Restart();
    mine.Restart();
    VtTimelineMgr::Get()->ArticleClear();
    ShowTab(false);
}

// A layout without the toggle counts as showing everybody's posts.
bool VtUIWindowArticleList::IsArticleAllShow() const { return !ToggleArticleAll || ToggleArticleAll->GetValue(); }

void VtUIWindowArticleList::OnClickArticleListType() {
    // While the window is hidden nothing needs loading, because OnShowAfter refreshes the list
    // anyway.
    if (IsShowWindow()) ShowTab(false);
}

void VtUIWindowArticleList::OnButton_Write() { place.write(); }

// Shows the chosen tab. If its list is still empty, this also requests the first page.
void VtUIWindowArticleList::ShowTab(bool keepPosition) {
    Shown().Show(keepPosition);
    ShowWhetherEmpty();
}

void VtUIWindowArticleList::ShowWhetherEmpty() { CDTimeline::Get()->SetIsArticleEmpty(Shown().IsEmpty()); }

void VtUIWindowArticleList::AddPage(const ListPage& page, bool isMine, std::vector<SharedArticle> articles,
                                    size_t received) {
    (isMine ? mine : all).AddArticles(page, std::move(articles), received);
    ShowWhetherEmpty();
}

// A tab without rows still gets the post if HasMore() is false: it was loaded to its end, so no
// later page would bring the post.
void VtUIWindowArticleList::AddArticle(const SharedArticle& article) {
    // Skip a tab that hasn't been opened yet. The first page of that tab will contain the new post.
    for (ArticleList* list : {&all, &mine})
        if (list == &Shown() || !list->GetRows().empty() || !list->HasMore()) list->AddArticle(article);
    ShowWhetherEmpty();
}

void VtUIWindowArticleList::RemoveLayoutItem(const Text& articleId) {
    all.Remove(articleId);
    mine.Remove(articleId);
    ShowWhetherEmpty();
}

void VtUIWindowArticleList::RefreshBlockUser(const Text& playerId) {
    // The other tab holds just the player's own posts, so it has none by this author.
    all.RemoveAuthor(playerId);
    ShowWhetherEmpty();
}
