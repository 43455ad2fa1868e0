// The values that VtUIWindowArticleWrite displays while the player writes a post.
#pragma once

#include "engine/bind/Context.h"
#include "game/player/SharedContext.h"
#include "generated/enums/Ref_GameFeed.h"

class CDTimelineWrite final : public Context, public SharedContext<CDTimelineWrite> {
    CLASS_TYPE(CDTimelineWrite)

public:
    // Resets the values to those of a plain text post.
    void Init();

    OBSERVABLE(Ref_GameFeed, GameFeed, Ref_GameFeed::Max)  // what the post is about; Max for a plain text
    OBSERVABLE(bool, IsWrite, true)                        // true for posts of plain text and for shares
    OBSERVABLE(bool, IsGameFeed, false)
    OBSERVABLE(bool, IsGameFeedShare, false)
    OBSERVABLE(Text, Title, "")
    OBSERVABLE(int32_t, Price, 0)  // in hearts
    OBSERVABLE(int32_t, RemainText, 0)
    OBSERVABLE(bool, IsFieldImage, false)  // whether the post has a photo of a home or guild hall

    // The post that the player is about to share.
    OBSERVABLE(Text, ShareText, "")
    OBSERVABLE(Text, ShareNickName, "")
    OBSERVABLE(Text, ShareTime, "")
};
