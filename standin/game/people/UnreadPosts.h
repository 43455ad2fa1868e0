// New posts and guest book entries, as the login reports them.
#pragma once

#include "generated/net/timeline.h"
#include "standin/game/Rules.h"

// Posts of followed players since the timeline was last read (TimelineRules.cpp).
int32_t CountNewArticles(RequestContext& context);
// Others' new entries in the player's own guest book, and the latest of them (GuestBookRules.cpp).
int32_t CountNewEntries(RequestContext& context);
List<GuestBook> ListRecentEntries(RequestContext& context);
// New posts on the board of the player's guild; 0 without a guild (GuildBoardRules.cpp).
int32_t CountNewBoards(RequestContext& context);
