// Carries mails, coupons and push notifications between the game server and a game in another process.
#pragma once

#include "standin/game/player/Mails.h"

struct PlatformNote {
    Value push;                // a push notification for the player
    List<PzMessage> mails;     // all that the player has
    List<Text> known;          // the ids of all mails that the platform received, even if the player has deleted them
    Text coupon;               // the code of a coupon that the player wants to use
    int32_t couponResult = 0;  // the server's answer to the coupon, see Coupons.h
    RECORD_TYPE(PlatformNote)
};
