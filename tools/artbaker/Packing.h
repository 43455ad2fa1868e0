// Packs rectangles into one sheet.
#pragma once

#include <optional>

#include "Picture.h"

struct PackedSheet {
    int width = 0, height = 0;
    std::vector<Area> places;  // in the order of the sizes given
};

// Packs areas of the given sizes (width and height are read) into a small sheet whose sides are multiples of 32. None
// when they do not fit in 4096 by 4096.
std::optional<PackedSheet> Pack(const std::vector<Area>& sizes);
