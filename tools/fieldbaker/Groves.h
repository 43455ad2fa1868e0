// Strews scenery over a field, but not where a character or an object could stand behind the scenery. The game draws
// scenery behind everything else.
#pragma once

#include "fieldbaker/FieldPlan.h"

// A sprite at a place in the world.
struct PlacedSprite {
    std::string sprite;
    glm::dvec2 at;
    glm::dvec2 scale{1};
    int count = 1;  // side by side, along the grid
};

// Plants the groves and returns their sprites in drawing order. Keeps clear of `inUse`, where other things can stand.
std::vector<PlacedSprite> Strew(const std::vector<Grove>& groves, const Tiles& inUse);
