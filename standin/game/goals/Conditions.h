// The conditions under which the tables open items, crops and the like for the player, as the server checks them.
#pragma once

#include "engine/base/Containers.h"

struct PlayerState;

// Whether a row of DBC_OpenData is met with this value. An id without a row always is.
bool IsOpen(const PlayerState& player, int32_t openDataId, int32_t value);
bool IsOpen(const PlayerState& player, const List<int32_t>& openDataIds, const List<int32_t>& values);
