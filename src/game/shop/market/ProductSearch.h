// Finds tradeable items by a part of their name.
#pragma once

#include <span>

#include "data/store/Row.h"
#include "engine/base/Containers.h"

struct DBC_ItemData;

// Returns the ids of the first `limit` items whose names contain the keyword, ordered by SortIndex. Ignores case, and
// ignores spaces in names. The keyword must not have spaces. If it is a single character, finds only names with a word
// that begins with this character.
List<int32_t> FindProducts(std::span<const Row<DBC_ItemData>> items, std::string_view keyword, int32_t limit);
