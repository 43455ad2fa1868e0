// Network requests about the guild's board. Those about the timeline are in the folders feed, comments and write.
#pragma once

#include "engine/scene/Routine.h"
#include "generated/net/timeline.h"
#include "ui/layout/PagedList.h"

namespace VtRequest {

// Load a page of the board: everybody's posts, or only the player's own.
Routine _GuildTimeline_GetArticleIds(ListPage page);
Routine _Timeline_GetGuildArticleIdsOfAuthor(ListPage page);
// Loads a page of a guild's board. Only members may read it.
Routine _Guild_Timeline_GetArticles(Text guildId, ListPage page, bool isMine = false);
Routine _Guild_Timeline_PreferArticle(Text articleId, bool Value);
Routine _Guild_Timeline_RemoveArticle(Text articleId);

Routine _Guild_Timeline_GetTimeLineComments(Text articleId, ListPage page);
Routine _Guild_Timeline_WriteComment(WriteComment com);
Routine _Guild_Timeline_LoveComment(Comment comment, bool loveOrNot);
Routine _Guild_Timeline_RemoveComment(Comment comment);

}  // namespace VtRequest
