#pragma once

// The decoration penalty of objects in a home without tiles: over any limit, yet safe to show and to convert to an
// integer.
inline constexpr float PenaltyWithoutTiles = 1'000'000;
