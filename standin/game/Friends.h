// Who follows whom. Two players who follow each other are friends.
#pragma once

#include "engine/base/Type.h"

struct PlayerState;

struct FollowRecord {
    List<Text> followedIds;
    RECORD_TYPE(FollowRecord)
};

bool AreFriends(const PlayerState& one, const PlayerState& other);
