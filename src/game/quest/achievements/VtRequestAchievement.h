// Requests for achievements, titles and the collection book.
#pragma once

#include "engine/scene/Routine.h"

enum class Type_GoogleAchieveSteptype : int32_t;

namespace VtRequest {

// Requests all achievements. With needCheckCollection, as at the start of play, it also requests the collected items.
Routine GetAchievementMap(bool needCheckCollection);
// Asks for all achievements when the guide book opens, and announces those that its collections have just reached.
Routine GetAchievementMapForCollection();
Routine GetUserCollectionBookItems(bool isLogin);

// Claims an achievement's reward.
Routine Req_AchieveComplete(int32_t achieveID);
// Wears an achievement's title; 0 takes it off.
Routine Req_UseAchieveTitle(int32_t achieveID);

// Advances the achievements that the device's own games service has for an action.
void AddGoogleAchievement(Type_GoogleAchieveSteptype stepType, int32_t numSteps);

}  // namespace VtRequest
