// A finished quest, or another goal whose reward was taken, on its way through its windows: the handed-in items, the
// result with its rewards, an opened zone and a new level, one after the other. The player has everything already; the
// HUD's numbers wait until the rewards' icons have flown there.
#pragma once

#include "core/state/ScreenLock.h"
#include "game/hud/RewardFlight.h"
#include "generated/net/developer.h"
#include "generated/net/reward.h"

class CDQuestInfo;
class CDUser;
class UIRect;
class VtUIRewardInfoSetter;
class VtUIWindow;
struct VtPacketQuestRewardInfo;

struct FinishedQuest {
    // Applies rewards to the player, and holds the HUD's numbers.
    void Take(CDUser& me, const List<GivenReward>& rewards, int32_t level, int64_t exp);
    // Takes the rewards of the developer mode's reply. The caller applies them, except friendship with villagers.
    void SetRewards(const VtPacketQuestRewardInfo& summary);
    List<Reward> Rewards() const;
    // Fills a row of a window or of a cell, and has the gains fly from there, except what had no room in the bag and
    // came by mail.
    void ShowRewardsIn(const List<Ref<VtUIRewardInfoSetter>>& row, UIRect* clippingRect = nullptr);
    // Queues the windows for the zone and the level. Each waits until the one before has closed.
    void QueueFollowUps(VtUIWindow* previous) const;

    std::shared_ptr<CDQuestInfo> quest;  // null for a group
    List<GivenReward> givenRewards;
    RewardFlight gains;
    int32_t zoneId = 0;  // opened by a reward, or 0
    List<LevelUpInfo> levelUps;
    Box<ResLevelUpInfo> developerLevelUp;
    bool HasLevelUp() const { return !levelUps.empty() || developerLevelUp; }
    ScreenLock wait;  // until the first window is there
};
