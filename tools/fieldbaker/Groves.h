// Strews scenery over a field. The game always draws strewn scenery behind characters and objects. So the baker
// leaves out a piece of scenery if a character or an object could stand behind this piece.
#pragma once

#include "fieldbaker/FieldPlan.h"

// A sprite at a place in the world.
struct PlacedSprite {
    std::string sprite;
    glm::dvec2 at;
    glm::dvec2 scale{1};
    int count = 1;  // copies of the sprite, side by side along the grid
};

// Plants the groves and returns their sprites in drawing order. Keeps scenery off the tiles in `inUse`, because other
// things can stand there.
std::vector<PlacedSprite> Strew(const std::vector<Grove>& groves, const Tiles& inUse);
