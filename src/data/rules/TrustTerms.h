// Players who delete their village and start over can't pay other players before this level. Otherwise, they could give
// away the gold of each new village. The game and the server must agree.
#pragma once

#include <cstdint>

constexpr int32_t LevelOfTrust = 5;  // the market stall unlocks at the same level
