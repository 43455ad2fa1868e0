// New posts and guest book entries. The server reports them when the player logs in.
#pragma once

#include "generated/net/timeline.h"
#include "standin/game/Rules.h"

// Counts the posts written by followed players since the player last read the timeline. Defined in TimelineRules.cpp.
int32_t CountNewArticles(RequestContext& context);
// Counts others' new entries in the player's guest book. Defined in GuestBookRules.cpp, like ListRecentEntries.
int32_t CountNewEntries(RequestContext& context);
// Returns the new entries in the player's guest book, but only the latest few. Their writers appear as guests in the
// player's home.
List<GuestBook> ListRecentEntries(RequestContext& context);
// Counts the new posts on the board of the player's guild; 0 without a guild. Defined in GuildBoardRules.cpp.
int32_t CountNewBoards(RequestContext& context);
