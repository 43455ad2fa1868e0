// Requests for achievements, the collection book and the daily missions.
#pragma once

#include "engine/scene/Routine.h"

namespace VtRequest {

Routine GetAchievementMap(bool needCheckCollection);
Routine GetUserCollectionBookItems(bool isLogin);
Routine _GetDailyMission(bool isFirstCreate);

}  // namespace VtRequest
