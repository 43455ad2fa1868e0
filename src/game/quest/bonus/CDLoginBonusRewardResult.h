// A reward that has just been granted: by a login bonus, or for inviting friends.
#pragma once

#include "engine/base/Containers.h"

enum class Ref_UIString : int32_t;

struct CDLoginBonusRewardResult {
    int32_t itemId = 0;
    int32_t amount = 0;
    Text description;
    Ref_UIString message{};
};
