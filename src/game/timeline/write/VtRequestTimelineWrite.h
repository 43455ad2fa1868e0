// Requests that send the player's posts. They tell the window for writing posts whether the server has accepted a post.
#pragma once

#include "engine/scene/Routine.h"

struct WriteGameFeedArticle;
struct WriteGuildBoardReq;
struct WriteUserArticleReq;

namespace VtRequest {

// Send a text post to the timeline or to the guild's board.
Routine _Timeline_WriteUserArticle(WriteUserArticleReq req);
Routine _Guild_Timeline_WriteUserArticle(WriteGuildBoardReq req);
// Sends a post about an event in the game, such as a new level. Once the post is sent, the window that announced the
// event hides its share button.
Routine _Timeline_WriteGameFeedArticle(WriteGameFeedArticle post);

}  // namespace VtRequest
