// A reward that has just been granted: by a login bonus, or for inviting friends. It comes by mail.
#pragma once

#include "generated/net/reward.h"

enum class Ref_UIString : int32_t;

struct CDLoginBonusRewardResult {
    static constexpr int32_t NoDay = -1;

    // For a reward from a login bonus. If the item is in the tables, its name replaces the description.
    CDLoginBonusRewardResult(int32_t day, int32_t itemId, int32_t amount, const Text& description);
    CDLoginBonusRewardResult(int32_t itemId, int32_t amount, const Text& description, Ref_UIString message);

    Reward reward;
    int32_t rewardDay = NoDay;  // 0 for the first day
    std::string desc;
    Ref_UIString message;
};
