// Checks whether a player meets the tables' conditions for unlocking items, crops and the like.
#pragma once

#include "engine/base/Containers.h"

struct PlayerState;

// Whether the player meets the condition that has this id in DBC_OpenData. `value` is the number to reach, such as a
// level. Returns true if the table doesn't have the id.
bool IsOpen(const PlayerState& player, int32_t openDataId, int32_t value);
bool IsOpen(const PlayerState& player, const List<int32_t>& openDataIds, const List<int32_t>& values);
