// What the window shows in which a post is written, for the timeline or for the guild's board.
#pragma once

#include "engine/bind/Context.h"
#include "game/player/SharedContext.h"

class CDTimelineWrite final : public Context, public SharedContext<CDTimelineWrite> {
    CLASS_TYPE(CDTimelineWrite)

public:
    // Empties the card that shows a game event.
    void Init();

    OBSERVABLE(bool, IsWrite, false)  // the post has a text of the player's
    OBSERVABLE(int32_t, RemainText, 0)
};
