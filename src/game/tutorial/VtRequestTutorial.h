// The requests that save the progress of a tutorial and claim its reward.
#pragma once

#include "engine/scene/Routine.h"

namespace VtRequest {

// Saves that the player has reached a save point. Afterwards VtTutorialManager::IsSaveComplete says whether the server
// has stored it. The tutorials' steps run this; see VtTask_TutorialStep::RequestSave.
Routine Req_TutorialSave(int32_t savePointId);
// Does nothing, since Req_TutorialSave already brings the reward.
Routine Req_TutorialReward(int32_t savePointId, int32_t rewardId);

}  // namespace VtRequest
