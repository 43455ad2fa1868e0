// Players who have deleted their village and begun another may pay others only from this level on. The game and the
// server must agree.
#pragma once

#include <cstdint>

constexpr int32_t LevelOfTrust = 5;  // also the level at which the market stall opens
