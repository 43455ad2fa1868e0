// Strews scenery that is only a picture. All of it is drawn behind the objects and characters of the field, so a piece
// is left out where it would have to cover one of them.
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
