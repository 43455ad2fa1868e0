// Sends what the player has written, and tells the writing window how it went.
#pragma once

#include "engine/scene/Routine.h"

struct WriteGameFeedArticle;
struct WriteGuildBoardReq;
struct WriteUserArticleReq;

namespace VtRequest {

// A post of words for the timeline, and for the guild's board.
Routine _Timeline_WriteUserArticle(WriteUserArticleReq req);
Routine _Guild_Timeline_WriteUserArticle(WriteGuildBoardReq req);
// A post about an event of the game. Once it is taken, the window where the event was shown no longer offers it.
Routine _Timeline_WriteGameFeedArticle(WriteGameFeedArticle post);

}  // namespace VtRequest
