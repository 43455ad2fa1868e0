// What neighbours post about themselves: every kind of post that the game itself can write.
#pragma once

#include "generated/net/timeline.h"
#include "standin/game/Rules.h"

// The next one in turn.
WriteGameFeedArticleReq MakeBoast(Visit& visit, const Text& writerId, size_t turn);
