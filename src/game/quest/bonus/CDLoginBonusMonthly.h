// The monthly login bonus.
#pragma once

#include "engine/bind/Context.h"
#include "game/quest/bonus/CDLoginBonusRewardResult.h"

struct CheckInGamePromotionRes;

class CDLoginBonusMonthly final : public Context {
    CLASS_TYPE(CDLoginBonusMonthly)

public:
    void SetByNimbo(const CheckInGamePromotionRes& res);
    std::optional<CDLoginBonusRewardResult> m_rewardResult;  // today's
    bool m_isShowMonthLoginBonusWindow = false;
};
