/*
 * Adapts the list with two tabs to the timeline, keeping the counts of new posts and shares up to
 * date.
 */
#include "game/timeline/feed/VtUIWindowTimelineMain.h"

#include "engine/ui/Toggle.h"
#include "game/hud/CDMainMenu.h"
#include "game/timeline/feed/ArticlePlace.h"
#include "game/timeline/feed/CDTimeline.h"
#include "generated/enums/eVtWindowType.h"
#include "generated/net/timeline.h"

DESCRIBE_EMPTY(VtUIWindowTimelineMain, VtUIWindowArticleList)

VtUIWindowTimelineMain::VtUIWindowTimelineMain() : VtUIWindowArticleList(timelinePlace, eVtWindowType::TimeLine_main) {}

void VtUIWindowTimelineMain::RefrestList() {
    CDTimeline& timeline = *CDTimeline::Get();
    // New posts are in the tab with everybody's posts, so open this tab.
    if (timeline.NewArticleCount() > 0 && ToggleArticleAll) ToggleArticleAll->Set(true, false);
    timeline.SetNewArticleCount(0);
    CDMainMenu::Get()->SetTimelineAlarmCount(timeline.NoticeCount());
    VtUIWindowArticleList::RefrestList();
}

void VtUIWindowTimelineMain::AddArticle(const SharedArticle& article) {
    VtUIWindowArticleList::AddArticle(article);
    ShowTab(false);
}

void VtUIWindowTimelineMain::AddShareTargetArticle(const Text& articleId) {
    const SharedArticle source = VtTimelineMgr::Get()->FindArticle(articleId);
    // A post that isn't found has no count to raise. Otherwise the shared object itself is
    // changed, so its other holders see the new count too.
    if (!source) return;
    ++source->shareCount;
    VtTimelineMgr::Get()->ShowChanges(*source);
}
