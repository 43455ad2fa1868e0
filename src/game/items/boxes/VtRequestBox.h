// Opens boxes. On success the box windows close, and the reward window applies and shows what came out. A refusal
// leaves the windows open, without a message. The developer mode has no boxes.
#pragma once

#include "engine/base/Containers.h"
#include "engine/scene/Routine.h"

namespace VtRequest {

Routine OpenRandomBox(int32_t boxItemId);
Routine OpenSelectBox(int32_t boxItemId, List<int32_t> selectItemIdList);

}  // namespace VtRequest
