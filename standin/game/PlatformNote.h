// What the game server and the platform of a game elsewhere on this machine tell each other.
#pragma once

#include "standin/game/player/Mails.h"

struct PlatformNote {
    Value push;                // to the player
    List<PzMessage> mails;     // in all boxes
    List<Text> known;          // the platform has seen these mails, so those that are no longer among them were deleted
    Text coupon;               // the code of one that the player wants to use
    int32_t couponResult = 0;  // the answer to it, see Coupons.h
    RECORD_TYPE(PlatformNote)
};
