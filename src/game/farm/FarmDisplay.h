// What planting and harvesting show on the field. The tutorial uses it, too.
#pragma once

#include "engine/base/Geometry.h"
#include "game/farm/CDFarm.h"

class VtPlacementObject;

// The numbers that the HUD counts to when the icons of a harvest land. The harvest is shown before the server has
// answered, when the player's own numbers don't include it yet.
struct HarvestTotals {
    int64_t exp = 0;
    int32_t usedSlots = 0;
};

namespace FarmDisplay {

// A plot's template depends on its crop. If the object's record now needs another template, replaces the object.
// Returns the object that stands there then, or null if it could not be spawned.
VtPlacementObject* MatchTemplate(VtPlacementObject& object);
// Gives a new object the sorting orders of the one that it replaces, until the next sort.
void TakeSortingOrder(VtPlacementObject& object, const std::string& layerName, int32_t order);

// Whether this harvest is the object's last, as when a tree is felled.
bool IsUsedUp(const VtPlacementObject& object);
// Plays the harvest on the object and the avatar, and returns its length in seconds.
float PlayHarvest(VtPlacementObject& object, bool isUsedUp);
// Lets a crop's items and experience fly to the HUD, each from a point of the field.
void FlyYield(const CDFarm& farm, const HarvestTotals& totals, const glm::vec3& itemsFrom, const glm::vec3& expFrom);

}  // namespace FarmDisplay
