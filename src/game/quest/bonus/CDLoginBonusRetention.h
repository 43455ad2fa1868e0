// The login bonus of a player who has come back after a long absence: a reward a day, for a limited time.
#pragma once

#include <optional>

#include "engine/base/Date.h"
#include "engine/bind/Context.h"
#include "game/quest/bonus/CDLoginBonusRewardInfo.h"
#include "game/quest/bonus/CDLoginBonusRewardResult.h"

struct CheckInGamePromotionRes;
struct GetTodayInGamePromotionsRes;

class CDLoginBonusRetention final : public Context {
    CLASS_TYPE(CDLoginBonusRetention)

public:
    // Handles the reply to a daily check-in, which brings today's reward.
    void SetByNimbo(const CheckInGamePromotionRes& res);
    // Sets expireTime, rewardInfoList and lastRewardDay from the reply.
    void SetByNimbo(const GetTodayInGamePromotionsRes& res);
    // Called when the window has shown today's reward.
    void ReceiveRewardComplete() { rewardResult.reset(); }

    std::optional<CDLoginBonusRewardResult> rewardResult;  // today's reward, until the window has shown it
    List<CDLoginBonusRewardInfo> rewardInfoList;
    int32_t lastRewardDay = -1;  // the index of the last day whose reward was received; -1 for none
    Date expireTime;

    OBSERVABLE(bool, LoginBonusRetentionIconShow, false)  // in the HUD
    OBSERVABLE(std::string, NpcName, "")                  // who greets the player in the window
};
