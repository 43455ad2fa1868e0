#include "game/timeline/board/VtUIWindowGuildTimeLineMain.h"

#include "engine/asset/Fields.h"
#include "game/timeline/feed/ArticlePlace.h"
#include "generated/enums/eVtWindowType.h"

DESCRIBE_EMPTY(VtUIWindowGuildTimeLineMain, VtUIWindowArticleList)

VtUIWindowGuildTimeLineMain::VtUIWindowGuildTimeLineMain()
    : VtUIWindowArticleList(guildBoardPlace, eVtWindowType::Guild_Timeline_Main) {}
