// Checks the conditions that the tables set for unlocking items, crops and the like.
#pragma once

#include "engine/base/Containers.h"

struct PlayerState;

// Whether the player meets a condition, which is a row of DBC_OpenData and the value to reach. An id without a row sets
// no condition.
bool IsOpen(const PlayerState& player, int32_t openDataId, int32_t value);
bool IsOpen(const PlayerState& player, const List<int32_t>& openDataIds, const List<int32_t>& values);
