#include "game/timeline/feed/VtUIWindowTimelineMain.h"

#include "game/NotBuilt.h"
#include "game/timeline/feed/ArticlePlace.h"
#include "generated/enums/eVtWindowType.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowTimelineMain, VtUIWindowArticleList)

VtUIWindowTimelineMain::VtUIWindowTimelineMain() : VtUIWindowArticleList(timelinePlace, eVtWindowType::TimeLine_main) {}

void VtUIWindowTimelineMain::AddShareTargetArticle(const Text& articleId) { NotBuilt(); }
