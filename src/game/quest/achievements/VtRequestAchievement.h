// Requests for achievements, the collection book and the daily missions.
#pragma once

#include "engine/scene/Routine.h"

enum class Type_GoogleAchieveSteptype : int32_t;

namespace VtRequest {

Routine GetAchievementMap(bool needCheckCollection);
Routine GetUserCollectionBookItems(bool isLogin);
Routine _GetDailyMission(bool isFirstCreate);

// Advances the achievements that the device's own games service has for an action.
void AddGoogleAchievement(Type_GoogleAchieveSteptype stepType, int32_t numSteps);

}  // namespace VtRequest
