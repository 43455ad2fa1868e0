#include "game/quest/book/VtUIWindowQuestRetentionResult.h"

#include "engine/asset/Fields.h"
#include "game/items/rewards/VtUIRewardInfoSetter.h"
#include "game/quest/book/FinishedQuest.h"

DESCRIBE(VtUIWindowQuestRetentionResult, VtUIWindow, FIELD(RewardInfos))

void VtUIWindowQuestRetentionResult::SetQuestRewardExtra(FinishedQuest& done) {
    ShowWindow();
    gains = std::move(done.gains);
    gains.rewards = done.Arrived(ShowRewards(RewardInfos, done.Rewards()));
    EventExecuteUpdateInfo();
}

void VtUIWindowQuestRetentionResult::OnHideActionStart() {
    VtUIWindow::OnHideActionStart();
    gains.Fly(GetNode().GetPosition());
}

void VtUIWindowQuestRetentionResult::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    gains.LetGo();  // a forced close has no hide action
}
