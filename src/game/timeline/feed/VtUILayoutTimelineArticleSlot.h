// A post: who has written it, the words, and what others think of it. It is a row in all lists of the timeline and the
// guild's board, and stands above the comments.
#pragma once

#include "game/timeline/feed/VtTimelineMgr.h"
#include "ui/layout/VtUILayoutDrawItem.h"

enum class eVtWindowType : int32_t;

class VtUILayoutTimelineArticleSlot : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutTimelineArticleSlot)

public:
    struct ArticleSlotData : VtUILayoutItem::DrawData {
        ArticleSlotData(SharedArticle article, eVtWindowType window)
            : mArticle(std::move(article)), mWindowType(window) {}
        const SharedArticle mArticle;
        const eVtWindowType mWindowType;
    };
};
