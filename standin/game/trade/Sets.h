// Checks a request to buy single pieces of a set.
#pragma once

#include <cstdint>

struct DBC_ItemData;
struct RequestContext;

// The item's row. Refuses the request unless a set that is on sale holds exactly this many of it.
const DBC_ItemData& RequireSetPiece(const RequestContext& context, int32_t setId, int32_t itemId, int32_t count);
