// Strews scenery over a field. The game draws this scenery behind all objects and characters. So no piece is put in
// front of a place where one of them can stand.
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
