// Paints the drawings of a figure's skins as the sprites of one sheet.
#pragma once

#include "figurebaker/Figure.h"

// The sprites that a skeleton names for one drawing. An undyed drawing has a single sprite. A dyed drawing has several
// layers for each dye, and each layer is a sprite. The skeleton names only the first layer of each dye ("_base"). The
// game finds the other layers by their names.
struct PaintedPiece {
    std::vector<std::string> sprites;  // in drawing order, the bottom one first
    // In pixels. The middle is measured from the drawing's origin, with y down.
    double middleX = 0, middleY = 0;
    int width = 0, height = 0;
};

struct PaintedFigure {
    SheetDrawing sheet;
    std::vector<std::map<PieceKey, PaintedPiece>> skins;  // in the order of the figure's skins
};

// Paints the sprites of a figure. Equal drawings share one sprite. Throws a SourceError if a drawing is invalid.
PaintedFigure PaintFigure(const Figure& figure);
