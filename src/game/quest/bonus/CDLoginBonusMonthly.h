// The monthly login bonus: a reward for each day on which the player checks in. Each month begins with the first reward
// again. After a check-in, the bonus's window opens when the weekly bonus's window has closed.
#pragma once

#include <optional>

#include "engine/bind/Context.h"
#include "game/quest/bonus/CDLoginBonusRewardInfo.h"
#include "game/quest/bonus/CDLoginBonusRewardResult.h"

struct CheckInGamePromotionRes;
struct RES_LOGINBONUSMONTHLY;

class CDLoginBonusMonthly final : public Context {
    CLASS_TYPE(CDLoginBonusMonthly)

public:
    // After a daily check-in, these store the data from the reply.
    void SetByNimbo(const CheckInGamePromotionRes& res);
    void SetByClient(const RES_LOGINBONUSMONTHLY& res);  // for the developer mode; also opens the window

    int32_t MonthNum = -1;                                 // 1 to 12
    int32_t dayNum = 0;                                    // index of today's reward in rewardInfoList; -1 if unknown
    std::optional<CDLoginBonusRewardResult> rewardResult;  // today's reward, until the window shows it
    List<CDLoginBonusRewardInfo> rewardInfoList;
};
