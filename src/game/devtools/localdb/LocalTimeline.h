// The timeline that all local players on a device share. VtGlobalLocalDBMgr loads and saves it.
#pragma once

#include "engine/base/Containers.h"

struct VtDBArticleComment;
struct VtDBGameFeedArticle;
struct VtDBTimeline;
struct WriteComment;
struct WriteGameFeedArticle;

namespace LocalDB {

// Add an article or a comment that a player has just written.
VtDBGameFeedArticle& AddArticle(VtDBTimeline& timeline, const WriteGameFeedArticle& written);
void AddComment(VtDBTimeline& timeline, const WriteComment& written);

// Set and get whether a reader loves an article. GetPreferenceType returns "LOVE" or "DISCARD".
void SetPreferArticle(VtDBTimeline& timeline, const Text& articleId, const Text& readerId, bool loves);
Text GetPreferenceType(const VtDBTimeline& timeline, const Text& articleId, const Text& readerId);
int32_t GetLoveCount(const VtDBTimeline& timeline, const Text& articleId);

// The ids of all articles by an author. If the author has written nothing, the list's IsNone() is true.
List<Text> GetArticleIds(const VtDBTimeline& timeline, const Text& authorId);
// The author's articles with these ids. If the author has written nothing, the list's IsNone() is true.
List<VtDBGameFeedArticle> GetArticles(const VtDBTimeline& timeline, const Text& authorId, const List<Text>& articleIds);
// An article's comments, the oldest first, numbered from 1. Without comments, the list's IsNone() is true.
List<VtDBArticleComment> GetComments(const VtDBTimeline& timeline, const Text& articleId);

}  // namespace LocalDB
