// Writes a figure in the format that the game's skeleton reader expects.
#pragma once

#include "figurebaker/Sprites.h"

// The JSON of one view: its bones and slots, every skin and every motion.
std::string SkeletonJsonOf(const Figure& figure, const PaintedFigure& painted, int view);

// Writes the figure's sprites, and NAME.json and NAME.skeleton for each view, into the bundles below `out`.
void BakeFigure(const Figure& figure, const std::filesystem::path& out);
