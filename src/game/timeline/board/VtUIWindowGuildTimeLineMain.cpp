#include "game/timeline/board/VtUIWindowGuildTimeLineMain.h"

#include "engine/asset/Fields.h"
#include "engine/ui/Toggle.h"
#include "game/social/guestbook/CDGuestBook.h"
#include "game/timeline/feed/ArticlePlace.h"
#include "generated/enums/eVtWindowType.h"

DESCRIBE_EMPTY(VtUIWindowGuildTimeLineMain, VtUIWindowArticleList)

VtUIWindowGuildTimeLineMain::VtUIWindowGuildTimeLineMain()
    : VtUIWindowArticleList(guildBoardPlace, eVtWindowType::Guild_Timeline_Main) {}

// If there are new posts, opens the tab with everybody's posts. The player may have left the other tab open.
void VtUIWindowGuildTimeLineMain::OnShowAfter() {
    if (CDGuestBook::Get()->GuildUnreadCount() > 0 && ToggleArticleAll) ToggleArticleAll->Set(true, false);
    VtUIWindowArticleList::OnShowAfter();
}
