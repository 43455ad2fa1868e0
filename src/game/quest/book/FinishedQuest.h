// What is shown after the player has finished a quest or a daily mission: the handed-in items, the result with its
// rewards, an opened zone and a new level, one after the other. The player's data has changed already, but the HUD's
// numbers wait until the rewards' icons have flown there.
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
    // Applies rewards to the player. The HUD keeps its old numbers until the rewards' icons have flown there.
    void Take(CDUser& me, const List<GivenReward>& rewards, int32_t level, int64_t exp);
    // For the developer mode: stores the rewards to show them later. Also adds friendship points with villagers to the
    // player's data; the caller adds everything else.
    void SetRewards(const VtPacketQuestRewardInfo& summary);
    List<Reward> Rewards() const;
    // Shows the rewards in a row of icons, from where they will fly to the HUD. An item that had no room in the bag and
    // came by mail doesn't fly.
    void ShowRewardsIn(const List<Ref<VtUIRewardInfoSetter>>& row, UIRect* clippingRect = nullptr);
    // Queues the windows for a new zone and a new level. Each waits until the one before has closed.
    void QueueFollowUps(VtUIWindow* previous) const;

    std::shared_ptr<CDQuestInfo> quest;  // null if the reward isn't that of a single quest
    List<GivenReward> givenRewards;
    RewardFlight gains;
    int32_t zoneId = 0;  // opened by a reward, or 0
    List<LevelUpInfo> levelUps;
    Box<ResLevelUpInfo> developerLevelUp;
    bool HasLevelUp() const { return !levelUps.empty() || developerLevelUp; }
    ScreenLock wait;  // blocks input until the first window is shown
};
