// The requests that save the progress of a tutorial and claim what it brings.
#pragma once

#include "engine/scene/Routine.h"

namespace VtRequest {

// Afterwards VtTutorialManager::IsSaveComplete says whether the server has it. The steps run this; see
// VtTask_TutorialStep::RequestSave.
Routine Req_TutorialSave(int32_t savePointId);
// Claims the reward of a point that has been saved. The player's goods are left as they are: a save brings them
// already.
Routine Req_TutorialReward(int32_t savePointId, int32_t rewardId);

}  // namespace VtRequest
