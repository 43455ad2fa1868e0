// Finds tradeable items by a part of their name.
#pragma once

#include <span>

#include "data/store/Row.h"
#include "engine/base/Containers.h"

struct DBC_ItemData;

// The ids of the first `limit` matches, ordered by SortIndex. The keyword has no spaces, and those of the names are
// ignored, as are capitals. A single character matches only where it begins the name or a longer word.
List<int32_t> FindProducts(std::span<const Row<DBC_ItemData>> items, std::string_view keyword, int32_t limit);
