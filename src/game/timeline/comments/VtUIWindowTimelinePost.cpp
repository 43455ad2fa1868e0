/*
 * Binds the shared comment window to the timeline or the guild's board by passing its ArticlePlace
 * and window type; all behaviour comes from VtUIWindowArticlePost.
 */
#include "game/timeline/comments/VtUIWindowTimelinePost.h"

#include "engine/asset/Fields.h"
#include "game/timeline/feed/ArticlePlace.h"
#include "generated/enums/eVtWindowType.h"

DESCRIBE_EMPTY(VtUIWindowTimelinePost, VtUIWindowArticlePost)
DESCRIBE_EMPTY(VtUIWindowGuildTimeLinePost, VtUIWindowArticlePost)

VtUIWindowTimelinePost::VtUIWindowTimelinePost() : VtUIWindowArticlePost(timelinePlace, eVtWindowType::TimeLine_post) {}

VtUIWindowGuildTimeLinePost::VtUIWindowGuildTimeLinePost()
    : VtUIWindowArticlePost(guildBoardPlace, eVtWindowType::Guild_Timeline_Post) {}
