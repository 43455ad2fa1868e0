/*
 * Fetches the achievements and the daily mission, then claims the mission's total reward, as one
 * short road.
 */
#include "core/tasks/VtTask.h"
#include "game/quest/achievements/VtRequestAchievement.h"
#include "game/quest/missions/VtRequestMission.h"
#include "generated/net/quest.h"
#include "spoil/ShortRoad.h"
#include "spoil/Spoiler.h"
#include "standin/game/Rules.h"

namespace {

void Goals(Spoiler& road) {
    road.Do([] { VtTask::Request(VtRequest::GetAchievementMap(true)); });
    road.Do([] { VtTask::Request(VtRequest::_GetDailyMission()); });
    // Placed between fetching and claiming, so that the claim meets a completed mission without
    // any of its tasks being played.
    road.ChangePlayer([](RequestContext& context) {
        context.player.dailyMission->userDailyMission->state = UserDailyMission::STATE_COMPLETED;
    });
    road.Do([] { VtTask::Request(VtRequest::_GetDailyMission_TotalReward()); });
}

const ShortRoad road{
    "goals", {"GetAchievement", "GetUserCollectionBookItem", "GetTodayMission", "ReceiveCompleteMissionReward"}, Goals};

}  // namespace
