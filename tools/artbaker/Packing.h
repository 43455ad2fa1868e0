// Packs rectangles into one sheet.
#pragma once

#include <optional>

#include "Picture.h"

struct PackedSheet {
    int width = 0, height = 0;
    std::vector<Area> places;  // one for each size passed to Pack, in the same order
};

// Packs areas into a small sheet whose sides are multiples of 32. Uses only the width and height of `sizes`. Returns
// nothing if the areas don't fit into 4096 by 4096 pixels.
std::optional<PackedSheet> Pack(const std::vector<Area>& sizes);
