// Keeps the articles and comments that the timeline shows.
#pragma once

#include "core/state/Singleton.h"

class VtTimelineMgr final : public VtSingleton<VtTimelineMgr> {
    CLASS_TYPE(VtTimelineMgr)

public:
    // Forgets the articles, and with them the comments.
    void ArticleClear();
    void CommentClear();
};
