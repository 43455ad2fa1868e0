#include "game/timeline/board/VtUIWindowGuildTimeLineMain.h"

#include "engine/asset/Fields.h"
#include "engine/ui/Toggle.h"
#include "game/social/guestbook/CDGuestBook.h"
#include "game/timeline/feed/ArticlePlace.h"
#include "generated/enums/eVtWindowType.h"

DESCRIBE_EMPTY(VtUIWindowGuildTimeLineMain, VtUIWindowArticleList)

VtUIWindowGuildTimeLineMain::VtUIWindowGuildTimeLineMain()
    : VtUIWindowArticleList(guildBoardPlace, eVtWindowType::Guild_Timeline_Main) {}

// Turns to everybody's posts if there are new ones, since the tab with the player's own may have been left open.
void VtUIWindowGuildTimeLineMain::OnShowAfter() {
    if (CDGuestBook::Get()->GuildUnreadCount() > 0 && ToggleArticleAll) ToggleArticleAll->Set(true, false);
    VtUIWindowArticleList::OnShowAfter();
}
