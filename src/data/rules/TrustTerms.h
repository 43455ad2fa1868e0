// From which level on players may pay each other, if they have deleted a village before. The game and the server must
// agree.
#pragma once

#include <cstdint>

constexpr int32_t LevelOfTrust = 5;  // the market stall opens at this level, too
