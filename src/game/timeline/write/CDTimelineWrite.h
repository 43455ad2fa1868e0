// What the window for writing a post shows, for the timeline or for the guild's board. The card about an event in the
// game is not included: VtUIGameFeedCard draws it from the post itself, as in the timeline.
#pragma once

#include "engine/bind/Context.h"
#include "game/player/SharedContext.h"
#include "generated/enums/Ref_GameFeed.h"

class CDTimelineWrite final : public Context, public SharedContext<CDTimelineWrite> {
    CLASS_TYPE(CDTimelineWrite)

public:
    // Begins a post of the player's own words.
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
