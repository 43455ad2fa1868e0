// What neighbours post about themselves: every kind of post that the game itself can write.
#pragma once

#include "generated/net/timeline.h"
#include "standin/game/Rules.h"

// Writes a post. `turn` chooses the kind of post; if the writer has nothing to show for that kind, the next one is
// taken.
WriteGameFeedArticleReq MakeBoast(RequestContext& context, const Text& writerId, size_t turn);
