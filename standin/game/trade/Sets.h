// Checks a request to buy single pieces of a set.
#pragma once

#include <cstdint>

struct DBC_ItemData;
struct RequestContext;

// Returns the item's row. Refuses the request unless the set is on sale and contains exactly `count` of the item.
const DBC_ItemData& RequireSetPiece(const RequestContext& context, int32_t setId, int32_t itemId, int32_t count);
