// Requests for the daily missions. Only the claim of the day's own reward locks the screen.
#pragma once

#include "engine/scene/Routine.h"

namespace VtRequest {

// Loads the missions of the day.
Routine _GetDailyMission();
// These claim the day's own reward, and the reward of one mission. missionTime tells which day the mission is from.
Routine _GetDailyMission_TotalReward();
Routine _GetDailyMission_EachReward(int32_t missionId, int64_t missionTime);

}  // namespace VtRequest
