// Finds places for many rectangles in one sheet.
#pragma once

#include "Picture.h"

struct PackedSheet {
    int width = 0, height = 0;
    std::vector<Area> places;  // in the order of the sizes given
};

// Packs areas of the given sizes (width and height are read) into the smallest sheet whose sides are powers of
// two. Throws std::runtime_error when they do not fit in 4096 by 4096.
PackedSheet Pack(const std::vector<Area>& sizes);
