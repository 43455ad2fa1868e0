// The lines that players' avatars say to visitors. ListGreetings is defined in GreetingRules.cpp.
#pragma once
#include "generated/net/player.h"

struct PlayerState;

struct GreetingRecord {
    List<UserGreeting> greetings;  // at most one per GreetingType
    RECORD_TYPE(GreetingRecord)
};

List<UserGreeting> ListGreetings(const PlayerState& player);
