// The result of a finished quest, daily mission or achievement. The game shows the handed-in items, the rewards, an
// opened zone and a new level, one after the other. The player's data has changed already, but the HUD's numbers change
// only when the rewards' icons reach the HUD.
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
    // Used only in the developer mode. Stores the rewards, so that windows can show them. Also gives the player the
    // friendship points. The caller applies all other rewards.
    void SetRewards(const VtPacketQuestRewardInfo& summary);
    List<Reward> Rewards() const;
    // Shows the rewards as a row of icons, which will later fly to the HUD. Items that didn't fit into the bag were
    // sent by mail, and their icons don't fly.
    void ShowRewardsIn(const List<Ref<VtUIRewardInfoSetter>>& row, UIRect* clippingRect = nullptr);
    // Queues the windows for a new zone and a new level. They open after `previous` has closed.
    void QueueFollowUps(VtUIWindow* previous) const;

    std::shared_ptr<CDQuestInfo> quest;  // null for a mission, an achievement, a quest group or an expired quest
    List<GivenReward> givenRewards;
    RewardFlight gains;
    int32_t zoneId = 0;  // the zone that a reward has opened, or 0
    List<LevelUpInfo> levelUps;
    Box<ResLevelUpInfo> developerLevelUp;
    bool HasLevelUp() const { return !levelUps.empty() || developerLevelUp; }
    ScreenLock wait;  // blocks input until the rewards are shown
};
