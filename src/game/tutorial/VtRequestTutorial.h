// The requests that save the progress of a tutorial and claim what it brings.
#pragma once

#include "engine/scene/Routine.h"

namespace VtRequest {

// Saves a point. Afterwards VtTutorialManager::IsSaveComplete says whether the server has stored it. The steps run
// this; see VtTask_TutorialStep::RequestSave.
Routine Req_TutorialSave(int32_t savePointId);
// Would claim the reward of a saved point. The protocol has no address for it, since the save brings the reward
// already; so nothing is sent, and this ends at once.
Routine Req_TutorialReward(int32_t savePointId, int32_t rewardId);

}  // namespace VtRequest
