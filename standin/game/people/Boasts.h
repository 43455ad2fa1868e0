// What neighbours post about themselves: every kind of post that the game itself can write.
#pragma once

#include "generated/net/timeline.h"
#include "standin/game/Rules.h"

// The post for this turn. If the writer has nothing to show for it, takes the next kind of post.
WriteGameFeedArticleReq MakeBoast(Visit& visit, const Text& writerId, size_t turn);
