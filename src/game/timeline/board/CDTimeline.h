// The state of the timeline's windows, and of the guild board's, which are built like them.
#pragma once

#include "engine/bind/Context.h"
#include "game/player/SharedContext.h"

// Which window the page of articles that is being loaded belongs to.
enum class UIArticleType : int32_t { Main = 0, Tag = 1, Post = 2 };

class CDTimeline final : public Context, public SharedContext<CDTimeline> {
    CLASS_TYPE(CDTimeline)

public:
    OBSERVABLE(int32_t, NewArticleCount, 0)
    OBSERVABLE(int32_t, NoticeCount, 0)
    OBSERVABLE(bool, Refresh, false)  // set whenever a list of articles opens
    OBSERVABLE(bool, IsArticleEmpty, false)
    UIArticleType UIType = UIArticleType::Main;

    // The line in which a comment is written.
    OBSERVABLE(bool, IsShowWriteComment, false)
    OBSERVABLE(bool, IsWriteComment, false)  // there is something to send
    OBSERVABLE(int32_t, RemainText, 0)       // characters left
};
