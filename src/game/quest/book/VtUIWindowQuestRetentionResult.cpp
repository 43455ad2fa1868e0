/*
 * Hands a finished quest's rewards to the reward slots, then moves its gains into this window, so
 * the caller's done.gains is given up.
 */
#include "game/quest/book/VtUIWindowQuestRetentionResult.h"

#include "engine/asset/Fields.h"
#include "game/items/rewards/VtUIRewardInfoSetter.h"
#include "game/quest/book/FinishedQuest.h"

DESCRIBE(VtUIWindowQuestRetentionResult, RewardWindow, FIELD(RewardInfos))

void VtUIWindowQuestRetentionResult::SetQuestRewardExtra(FinishedQuest& done) {
    ShowWindow();
    done.ShowRewardsIn(RewardInfos);
    gains = std::move(done.gains);
    EventExecuteUpdateInfo();
}
