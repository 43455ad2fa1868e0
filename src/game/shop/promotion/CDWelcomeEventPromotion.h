// The event for returning players. It has a step for each game day, and each step has a reward. The server remembers
// which rewards the player has claimed; this class works out which step can be claimed now.
#pragma once

#include "engine/bind/Context.h"

struct CheckWelcomeEventPromotionRes;
struct GetWelcomeEventPromotionRes;

struct CDWelcomeEventPromotionRewardInfo {
    void SetWelcomePromotionEachReward() { m_Complete = true, m_Ability = false; }

    int32_t m_Comdition = -1;        // 0 for the first day; -1 if the server's text isn't a number
    int64_t m_RegTime = 0;           // when the reward was claimed, in Unix milliseconds
    std::string m_ItemID, m_Amount;  // lists, with "|" between the entries
    bool m_Complete = false;         // claimed
    bool m_Ability = false;          // the player can claim the reward now
};

class CDWelcomeEventPromotion final : public Context {
    CLASS_TYPE(CDWelcomeEventPromotion)

public:
    using Step = std::shared_ptr<CDWelcomeEventPromotionRewardInfo>;

    void SetByNimbo(const GetWelcomeEventPromotionRes& res);
    // Works out which steps can be claimed.
    void SetAbility();
    // Updates the rewards after the server has replied to a claim.
    void SetWelcomePromotionEachReward(const CheckWelcomeEventPromotionRes& res);

    const std::vector<Step>& rewardInfoList() const { return m_rewardInfoList; }
    // Whether the reward of any step can be taken.
    bool HasAbleReward() const;

private:
    bool IsNewDaySinceLastClaim() const;

    int32_t m_lastRewardCondition = -1;
    std::vector<Step> m_rewardInfoList;
};
