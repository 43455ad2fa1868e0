// The request that saves the progress of a tutorial.
#pragma once

#include "engine/scene/Routine.h"

namespace VtRequest {

// Afterwards VtTutorialManager::IsSaveComplete says whether the server has it. The steps run this; see
// VtTask_TutorialStep::RequestSave.
Routine Req_TutorialSave(int32_t savePointId);

}  // namespace VtRequest
