// Requests for the daily missions.
#pragma once

#include "engine/scene/Routine.h"

namespace VtRequest {

// Loads the missions of the day.
Routine _GetDailyMission();
// Claims the reward for finishing all missions of the day. Locks the screen until the reply.
Routine _GetDailyMission_TotalReward();
// Claims the reward of one mission. missionTime is the end of the mission's day.
Routine _GetDailyMission_EachReward(int32_t missionId, int64_t missionTime);

}  // namespace VtRequest
