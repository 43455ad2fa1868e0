// One reward that a window flies to the HUD, and the object that it starts from.
#pragma once

#include "engine/scene/Node.h"

enum class Ref_RewardType : int32_t;

struct RewardActionInfo {
    Ref_RewardType rewardType{};
    int32_t itemid = 0;
    int32_t itemAmount = 0;
    int32_t npcID = 0;
    Ref<Node> Obj_position;
};
