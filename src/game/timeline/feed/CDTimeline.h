// The state of the timeline's windows, and of the similar windows of the guild's board.
#pragma once

#include "engine/bind/Context.h"
#include "game/player/SharedContext.h"

class CDTimeline final : public Context, public SharedContext<CDTimeline> {
    CLASS_TYPE(CDTimeline)

public:
    OBSERVABLE(int32_t, NewArticleCount, 0)
    OBSERVABLE(int32_t, NoticeCount, 0)
    OBSERVABLE(bool, Refresh, false)  // set whenever a list of articles opens
    OBSERVABLE(bool, IsArticleEmpty, false)
    OBSERVABLE(bool, IsNoticeEmpyt, false)
    OBSERVABLE(std::string, SelectTag, "")  // the hashtag whose articles are listed

    // The list of the players who love a post or a comment, or who have shared a post.
    OBSERVABLE(std::string, Sympathy_title, "")
    OBSERVABLE(std::string, Sympathy_ea, "")  // a unit that layouts can show after LoveUserCount, such as "pcs"
    OBSERVABLE(int32_t, LoveUserCount, 0)
    OBSERVABLE(bool, IsSympathyIcon, false)

    // The text field in which the player writes a comment.
    OBSERVABLE(bool, IsShowWriteComment, false)
    OBSERVABLE(bool, IsWriteComment, false)  // whether there is text to send
    OBSERVABLE(int32_t, RemainText, 0)       // characters left
};
