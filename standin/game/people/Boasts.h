// Makes posts in which neighbours show off something, such as their home, their clothes or a new level.
#pragma once

#include "generated/net/timeline.h"
#include "standin/game/Rules.h"

// Returns a post. `turn` chooses the kind of post. If the writer has no content for this kind, the next kind is used.
WriteGameFeedArticleReq MakeBoast(RequestContext& context, const Text& writerId, size_t turn);
