// The requests that save the progress of a tutorial and claim its reward.
#pragma once

#include "engine/scene/Routine.h"

namespace VtRequest {

// Tells the server that the player has reached a save point. VtTutorialManager::IsSaveComplete is true afterwards if
// the server has stored the save point. Only VtTask_TutorialStep::RequestSave calls this function.
Routine Req_TutorialSave(int32_t savePointId);
// Never called, because the reply to Req_TutorialSave already contains the reward.
Routine Req_TutorialReward(int32_t savePointId, int32_t rewardId);

}  // namespace VtRequest
