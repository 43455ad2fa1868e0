#include "game/timeline/board/VtUIWindowGuildTimeLineMain.h"

#include "engine/asset/Fields.h"
#include "game/timeline/feed/ArticlePlace.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowGuildTimeLineMain, VtUIWindowArticleList)

VtUIWindowGuildTimeLineMain::VtUIWindowGuildTimeLineMain()
    : VtUIWindowArticleList(guildBoardPlace, eVtWindowType::Guild_Timeline_Main) {}
