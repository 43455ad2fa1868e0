// The login bonus of a returning player.
#pragma once

#include "engine/bind/Context.h"
#include "game/quest/bonus/CDLoginBonusRewardResult.h"

struct CheckInGamePromotionRes;
struct GetTodayInGamePromotionsRes;

class CDLoginBonusRetention final : public Context {
    CLASS_TYPE(CDLoginBonusRetention)

public:
    void SetByNimbo(const CheckInGamePromotionRes& res);
    void SetByNimbo(const GetTodayInGamePromotionsRes& res);
    std::optional<CDLoginBonusRewardResult> m_rewardResult;  // today's
    bool m_isShowRetentionLoginBonusWindow = false;

    OBSERVABLE(bool, LoginBonusRetentionIconShow, false)
};
