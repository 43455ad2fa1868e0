// Opens the closed zones of a field.
#pragma once

#include "engine/scene/Routine.h"

enum class Ref_PriceType : int32_t;

namespace VtRequest {

// Queues the opening of a zone, if the player can pay and, for gems, agrees.
void Do_OpenZone(int32_t zoneID, Ref_PriceType priceType, int32_t priceValue);
// Shows a progress bar while the server answers. The result window shows what CDUIZoneOpen holds.
Routine _OpenZone(int32_t fieldUniqueKey, int32_t zoneID, Ref_PriceType priceType);

}  // namespace VtRequest
