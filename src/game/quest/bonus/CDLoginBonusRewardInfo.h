// A day in the reward table of a login bonus.
#pragma once

#include "generated/net/reward.h"

struct DBC_DailyReward;
struct DBC_MonthlyReward;

struct CDLoginBonusRewardInfo {
    CDLoginBonusRewardInfo(const PromotionReward& entry, int32_t day);
    // These two are for the developer mode. They read the reward from a table on the device.
    explicit CDLoginBonusRewardInfo(const DBC_DailyReward& row);
    explicit CDLoginBonusRewardInfo(const DBC_MonthlyReward& row);

    Reward reward;
    int32_t rewardDay = 0;    // from 0
    int32_t senderNpcID = 0;  // the villager who hands over the reward; 0 for nobody
    std::string iconID;       // the icon that is shown if isRandom is true
    bool isRandom = false;    // a surprise: the player gets one of several rewards
    bool isEffect = false;    // the reward is highlighted until the player receives it
};
