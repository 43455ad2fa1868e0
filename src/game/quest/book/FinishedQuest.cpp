#include "game/quest/book/FinishedQuest.h"

#include "core/tasks/VtTask.h"
#include "game/edit/zones/VtUIWindowZoneOpenResult.h"
#include "game/hud/VtUIWindowLevelUpResult.h"
#include "game/player/CDUser.h"
#include "ui/window/VtTask_Windows.h"
#include "ui/window/VtUIMode.h"

namespace {

Routine Task_ShowZoneOpenWindow() {
    if (VtUIWindowZoneOpenResult* window = VtUIMode::WindowZoneOpenResult()) {
        window->bCameraMove = true;
        window->ShowZoneOpenResult();
    }
    co_await NextFrame();
}

VtTaskPtr AsTask(Routine routine) {
    return std::make_shared<VtTask_Enumerator>(std::move(routine), VtTask::SMALL_TASK_AMOUNT);
}

}  // namespace

void FinishedQuest::Take(CDUser& me, const List<GivenReward>& rewards, int32_t level, int64_t exp) {
    givenRewards = rewards;
    for (const GivenReward& given : rewards) {
        if (!given.reward) continue;
        gains.Add(ToFlight(*given.reward));
        if (given.reward->rewardType == Reward::REWARD_TYPE_OPENFIELD) zoneId = given.reward->zoneId;
        me.SetByReward_Nimbo(given);
    }
    me.SetLevelByReply(level, exp);
    me.LateUpdateInfo();
}

List<Reward> FinishedQuest::Rewards() const {
    List<Reward> rewards;
    for (const GivenReward& given : givenRewards)
        if (given.reward) rewards.push_back(*given.reward);
    return rewards;
}

void FinishedQuest::QueueFollowUps(VtUIWindow* previous) const {
    std::vector<VtTaskPtr> tasks;
    if (previous) tasks.push_back(std::make_shared<VtTask_WaitCloseWindow>(previous));
    if (zoneId != 0) {
        tasks.push_back(AsTask(Task_ShowZoneOpenWindow()));
        tasks.push_back(std::make_shared<VtTask_WaitCloseWindow>(VtUIMode::WindowZoneOpenResult().GetWindow()));
    }
    if (!levelUps.empty()) {
        // Of several levels only the last is celebrated.
        if (VtUIWindowLevelUpResult* window = VtUIMode::WindowLevelUpResult())
            window->SetLevelUpResultWindow(levelUps.back());
        tasks.push_back(AsTask(VtUIWindowLevelUpResult::Task_ShowLevelUpResultWindow()));
    }
    if (zoneId != 0 || !levelUps.empty()) VtTask::AddTaskAtNextList(tasks);
}
