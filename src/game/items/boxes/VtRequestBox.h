// Opens treasure boxes. VtUIWindowTutorialReward then gives the player the contents. If the server refuses, no message
// appears. The developer mode can't open boxes.
#pragma once

#include "engine/base/Containers.h"
#include "engine/scene/Routine.h"

namespace VtRequest {

Routine OpenRandomBox(int32_t boxItemId);
Routine OpenSelectBox(int32_t boxItemId, List<int32_t> selectItemIdList);

}  // namespace VtRequest
