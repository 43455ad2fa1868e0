// Sends what the player has written, and tells the writing window how it went.
#pragma once

#include "engine/scene/Routine.h"

struct WriteGameFeedArticle;
struct WriteGuildBoardReq;
struct WriteUserArticleReq;

namespace VtRequest {

// A text post for the timeline, and one for the guild's board.
Routine _Timeline_WriteUserArticle(WriteUserArticleReq req);
Routine _Guild_Timeline_WriteUserArticle(WriteGuildBoardReq req);
// A post about an event in the game. Once it is sent, the window that showed the event hides its share button.
Routine _Timeline_WriteGameFeedArticle(WriteGameFeedArticle post);

}  // namespace VtRequest
