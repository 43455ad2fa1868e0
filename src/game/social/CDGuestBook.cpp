/*
 * Registers the guest book's counters as observed fields, so that bound views can follow them.
 */
#include "game/social/CDGuestBook.h"

#include "game/NotBuilt.h"

DESCRIBE(CDGuestBook, Context, OBSERVED(UnreadArticleCount), OBSERVED(NoticeCount), OBSERVED(UnreadCount),
         OBSERVED(GuildUnreadCount))

void CDGuestBook::CheckGuestBookAlarm() { NotBuilt(); }
