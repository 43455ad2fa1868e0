// A day in the reward table of a login bonus.
#pragma once

#include "generated/net/reward.h"

struct DBC_DailyReward;
struct DBC_MonthlyReward;

struct CDLoginBonusRewardInfo {
    CDLoginBonusRewardInfo(const PromotionReward& entry, int32_t day);
    // In the developer mode the device's own tables say what is given.
    explicit CDLoginBonusRewardInfo(const DBC_DailyReward& row);
    explicit CDLoginBonusRewardInfo(const DBC_MonthlyReward& row);

    Reward reward;
    int32_t rewardDay = 0;    // 0 for the first one
    int32_t senderNpcID = 0;  // who hands it over; 0 for nobody
    std::string iconID;       // of a surprise
    bool isRandom = false;    // a surprise: one of several
    bool isEffect = false;    // rare
};
