// What the window for writing a post shows, for the timeline or for the guild's board. The card with the game's event
// is not included: VtUIGameFeedCard draws that from the post itself, as the timeline will.
#pragma once

#include "engine/bind/Context.h"
#include "game/player/SharedContext.h"
#include "generated/enums/Ref_GameFeed.h"

class CDTimelineWrite final : public Context, public SharedContext<CDTimelineWrite> {
    CLASS_TYPE(CDTimelineWrite)

public:
    // Begins a post of the player's own words.
    void Init();

    OBSERVABLE(Ref_GameFeed, GameFeed, Ref_GameFeed::Max)  // what the post is about; Max for words alone
    OBSERVABLE(bool, IsWrite, true)                        // false for an event of the game, unless it is passed on
    OBSERVABLE(bool, IsGameFeed, false)
    OBSERVABLE(bool, IsGameFeedShare, false)
    OBSERVABLE(Text, Title, "")
    OBSERVABLE(int32_t, Price, 0)  // in hearts
    OBSERVABLE(int32_t, RemainText, 0)
    OBSERVABLE(bool, IsFieldImage, false)  // it has a picture of the field

    // The post that is passed on.
    OBSERVABLE(Text, ShareText, "")
    OBSERVABLE(Text, ShareNickName, "")
    OBSERVABLE(Text, ShareTime, "")
};
