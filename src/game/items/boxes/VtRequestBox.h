// Opens boxes. Then the box windows close, and VtUIWindowTutorialReward gives the player the contents and shows them.
// If the server refuses, the box windows stay open, and no message appears. The developer mode can't open boxes.
#pragma once

#include "engine/base/Containers.h"
#include "engine/scene/Routine.h"

namespace VtRequest {

Routine OpenRandomBox(int32_t boxItemId);
Routine OpenSelectBox(int32_t boxItemId, List<int32_t> selectItemIdList);

}  // namespace VtRequest
