// The monthly login bonus: a reward for each day of the month. The start of play opens its window.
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
    // Apply a check-in.
    void SetByNimbo(const CheckInGamePromotionRes& res);
    void SetByClient(const RES_LOGINBONUSMONTHLY& res);  // the developer mode's; also opens the window

    int32_t MonthNum = -1;                                 // 1 to 12
    int32_t dayNum = 0;                                    // today's; 0 for the first one, -1 if it isn't known
    std::optional<CDLoginBonusRewardResult> rewardResult;  // today's, until the window shows it
    List<CDLoginBonusRewardInfo> rewardInfoList;
};
