#include "game/timeline/feed/ArticlePlace.h"

#include "core/tasks/VtTask.h"
#include "game/NotBuilt.h"
#include "game/timeline/feed/VtRequestTimeline.h"
#include "game/timeline/feed/VtUIWindowTimelineMain.h"
#include "generated/enums/eVtWindowType.h"
#include "ui/window/VtUIMode.h"

namespace {

Routine GetTimelinePage(ListPage page, bool isMine) {
    return isMine ? VtRequest::_Timeline_GetArticleIdsOfAuthor(page) : VtRequest::_Timeline_GetArticleIds(page);
}

Routine PreferNothing(Text, bool) {
    NotBuilt();
    co_return;
}

Routine GetNoPage(ListPage, bool) {
    NotBuilt();
    co_return;
}

}  // namespace

const ArticlePlace timelinePlace{
    .getPage = GetTimelinePage,
    .prefer = PreferNothing,
    .getList = []() -> VtUIWindowArticleList* { return VtUIMode::WindowTimelineMain().IfShown(); },
    .open = [](const SharedArticle&) { NotBuilt(); },
    .openMenu = [](const SharedArticle&) { NotBuilt(); },
    .write = [] { NotBuilt(); }};

const ArticlePlace guildBoardPlace{.getPage = GetNoPage,
                                   .prefer = PreferNothing,
                                   .getList = []() -> VtUIWindowArticleList* { return nullptr; },
                                   .open = [](const SharedArticle&) { NotBuilt(); },
                                   .openMenu = [](const SharedArticle&) { NotBuilt(); },
                                   .write = [] { NotBuilt(); }};

const ArticlePlace& PlaceOf(eVtWindowType window) {
    const bool isGuild = window == eVtWindowType::Guild_Timeline_Main || window == eVtWindowType::Guild_Timeline_Post;
    return isGuild ? guildBoardPlace : timelinePlace;
}
