// Opens a closed zone of a field.
#pragma once

#include "engine/scene/Routine.h"

enum class Ref_PriceType : int32_t;

namespace VtRequest {

// Opens a zone if the player can pay. Asks the player before it spends gems.
void Do_OpenZone(int32_t zoneID, Ref_PriceType priceType, int32_t priceValue);
// Opens a zone. Shows a progress bar until the server has answered, and then the result window.
Routine _OpenZone(int32_t fieldUniqueKey, int32_t zoneID, Ref_PriceType priceType);

}  // namespace VtRequest
