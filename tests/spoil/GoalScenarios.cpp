/*
 * Requests the achievements and the daily mission and then the mission's total reward, as one
 * short scenario.
 */
#include "core/tasks/VtTask.h"
#include "game/quest/achievements/VtRequestAchievement.h"
#include "game/quest/missions/VtRequestMission.h"
#include "generated/net/quest.h"
#include "spoil/ShortScenario.h"
#include "spoil/Spoiler.h"
#include "standin/game/Rules.h"

namespace {

void Goals(Spoiler& spoiler) {
    spoiler.Do([] { VtTask::Request(VtRequest::GetAchievementMap(true)); });
    spoiler.Do([] { VtTask::Request(VtRequest::_GetDailyMission()); });
    // Sets the state directly instead of playing the mission. It has to come before the next step,
    // which claims the reward for completion.
    spoiler.ChangePlayer([](RequestContext& context) {
        context.player.dailyMission->userDailyMission->state = UserDailyMission::STATE_COMPLETED;
    });
    spoiler.Do([] { VtTask::Request(VtRequest::_GetDailyMission_TotalReward()); });
}

const ShortScenario scenario{
    "goals", {"GetAchievement", "GetUserCollectionBookItem", "GetTodayMission", "ReceiveCompleteMissionReward"}, Goals};

}  // namespace
