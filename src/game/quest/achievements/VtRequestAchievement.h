// Requests for achievements, titles and the collection book.
#pragma once

#include "engine/scene/Routine.h"

enum class Type_GoogleAchieveSteptype : int32_t;

namespace VtRequest {

// Requests all achievements. If needCheckCollection is true, also requests the collected items.
Routine GetAchievementMap(bool needCheckCollection);
// Called when the guide book opens. Loads all achievements, and announces those that the player has newly reached by
// collecting items.
Routine GetAchievementMapForCollection();
Routine GetUserCollectionBookItems(bool isLogin);

// Claims an achievement's reward.
Routine Req_AchieveComplete(int32_t achieveID);
// Makes the player wear the title of an achievement. If achieveID is 0, the player wears no title.
Routine Req_UseAchieveTitle(int32_t achieveID);

// In the device's games service, adds steps to all achievements for this kind of action.
void AddGoogleAchievement(Type_GoogleAchieveSteptype stepType, int32_t numSteps);

}  // namespace VtRequest
