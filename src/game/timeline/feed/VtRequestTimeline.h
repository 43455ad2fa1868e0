// Requests that read the timeline: its pages, the posts with a hashtag, and the players who love or share a post.
#pragma once

#include "engine/scene/Routine.h"
#include "ui/layout/PagedList.h"

namespace VtRequest {

// A page of everybody's posts or the player's own, for the timeline's main window.
Routine _Timeline_GetArticleIds(ListPage page);
Routine _Timeline_GetArticleIdsOfAuthor(ListPage page);
// The first function requests a page of the posts with a hashtag. The second one requests the hashtags that the server
// recommends.
Routine _Timeline_GetArticleIdsByHashTagReq(Text hashTag, ListPage page);
Routine _Timeline_GetRecommendHashTagsReq();

// Loads articles into VtTimelineMgr. If an article shares another post, that post is loaded, too. The caller must lock
// the screen with a PacketWait.
Routine _Timeline_GetArticles(List<Text> articleIds);

// Requests the ids of the players who love an article.
Routine _Timeline_GetLoveReaderIds(Text articleId);
// A page of the players who love an article or one of its comments, or who have shared the article.
Routine _Timeline_GetLoveReaders(Text articleId, ListPage page);
Routine _Timeline_GetLoveCommentReaders(Text articleId, int32_t commentNo, ListPage page);
Routine _Timeline_GetSharingReaders(Text articleId, ListPage page);

}  // namespace VtRequest
