// Finds tradeable items by a part of their name.
#pragma once

#include <span>

#include "data/store/Row.h"
#include "engine/base/Containers.h"

struct DBC_ItemData;

// The ids of the first `limit` matches, ordered by SortIndex. The keyword must not have spaces; spaces in names are
// ignored, and so are capitals. A single character only matches the beginning of the name, or of a word that is
// longer than one character.
List<int32_t> FindProducts(std::span<const Row<DBC_ItemData>> items, std::string_view keyword, int32_t limit);
