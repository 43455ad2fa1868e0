// A day in the reward table of a login bonus.
#pragma once

#include "generated/net/reward.h"

struct DBC_DailyReward;
struct DBC_MonthlyReward;

struct CDLoginBonusRewardInfo {
    CDLoginBonusRewardInfo(const PromotionReward& entry, int32_t day);
    // For the developer mode, in which the device's own tables say what is given.
    explicit CDLoginBonusRewardInfo(const DBC_DailyReward& row);
    explicit CDLoginBonusRewardInfo(const DBC_MonthlyReward& row);

    Reward reward;
    int32_t rewardDay = 0;    // from 0
    int32_t senderNpcID = 0;  // who hands it over; 0 for nobody
    std::string iconID;       // only for a surprise
    bool isRandom = false;    // a surprise: the player gets one of several rewards
    bool isEffect = false;    // highlighted until it is received
};
