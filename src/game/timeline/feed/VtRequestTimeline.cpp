#include "game/timeline/feed/VtRequestTimeline.h"

#include "game/NotBuilt.h"

Routine VtRequest::_Timeline_GetArticleIds(ListPage page) {
    NotBuilt();
    co_return;
}

Routine VtRequest::_Timeline_GetArticleIdsOfAuthor(ListPage page) {
    NotBuilt();
    co_return;
}

Routine VtRequest::_Timeline_GetArticleIdsByHashTagReq(Text hashTag, ListPage page) {
    NotBuilt();
    co_return;
}

Routine VtRequest::_Timeline_GetRecommendHashTagsReq() {
    NotBuilt();
    co_return;
}

Routine VtRequest::_Timeline_GetArticles(List<Text> articleIds) {
    NotBuilt();
    co_return;
}

Routine VtRequest::_Timeline_GetLoveReaders(Text articleId, ListPage page) {
    NotBuilt();
    co_return;
}

Routine VtRequest::_Timeline_GetLoveCommentReaders(Text articleId, int32_t commentNo, ListPage page) {
    NotBuilt();
    co_return;
}

Routine VtRequest::_Timeline_GetSharingReaders(Text articleId, ListPage page) {
    NotBuilt();
    co_return;
}
