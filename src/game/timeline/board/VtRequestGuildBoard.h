// Requests about the board of the player's guild. Those of the timeline are in feed, comments and write.
#pragma once

#include "engine/scene/Routine.h"
#include "generated/net/timeline.h"
#include "ui/layout/PagedList.h"

namespace VtRequest {

// A page of the board, and the player's own posts on it.
Routine _GuildTimeline_GetArticleIds(ListPage page);
Routine _Timeline_GetGuildArticleIdsOfAuthor(ListPage page);
// A page of a guild's board, by the guild's id. The server refuses players who aren't members.
Routine _Guild_Timeline_GetArticles(Text guildId, ListPage page, bool isMine = false);
Routine _Guild_Timeline_PreferArticle(Text articleId, bool Value);
Routine _Guild_Timeline_RemoveArticle(Text articleId);

Routine _Guild_Timeline_GetTimeLineComments(Text articleId, ListPage page);
Routine _Guild_Timeline_WriteComment(WriteComment com);
Routine _Guild_Timeline_LoveComment(Comment comment, bool loveOrNot);
Routine _Guild_Timeline_RemoveComment(Comment comment);

}  // namespace VtRequest
