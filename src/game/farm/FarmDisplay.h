// Shows planting and harvesting on the field. The tutorial uses these functions, too.
#pragma once

#include "engine/base/Geometry.h"
#include "game/farm/CDFarm.h"

class VtPlacementObject;

// The player's totals after a harvest, for the HUD. The client calculates them, because the server hasn't answered yet.
struct HarvestTotals {
    int64_t exp = 0;
    int32_t usedSlots = 0;
};

namespace FarmDisplay {

// Replaces the object if its crop needs another template. Returns the object that is on the field now, or null if the
// new one can't be spawned.
VtPlacementObject* MatchTemplate(VtPlacementObject& object);
// Draws an object in the given layer and order until the next depth sort.
void TakeSortingOrder(VtPlacementObject& object, const std::string& layerName, int32_t order);

// Whether the object disappears after this harvest, like a tree that is felled.
bool IsUsedUp(const VtPlacementObject& object);
// Plays the harvest on the object and the avatar, and returns how many seconds it takes.
float PlayHarvest(VtPlacementObject& object, bool isUsedUp);
// Lets a crop's items and experience fly from the field to the HUD.
void FlyYield(const CDFarm& farm, const HarvestTotals& totals, const glm::vec3& itemsFrom, const glm::vec3& expFrom);

}  // namespace FarmDisplay
