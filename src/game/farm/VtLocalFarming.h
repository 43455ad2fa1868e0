// Farming in the tutorial, without the server. Crops ripen at the player's command, not with time. Each step is
// reported to VtTutorialManager.
#pragma once

#include <cstdint>

class VtPlacementObject;

namespace VtLocalFarming {

// Buys a crop for the player and plants it, but only on an empty plot whose item id is TargetItemID.
bool Do_Farming_Select(VtPlacementObject& placementObject, int32_t farmID, int32_t TargetItemID);
// These two functions accept only crops from Do_Farming_Select. For other crops, they return false.
bool Do_Farming_Complete(VtPlacementObject& placementObject);  // makes the crop ripe
bool Do_Farming_Harvest(VtPlacementObject& placementObject);
// A plot with a ripe crop that Do_Farming_Select has planted, or null.
VtPlacementObject* FindRipe();
// Removes all crops planted with Do_Farming_Select. The server doesn't know these crops.
void Uproot();

}  // namespace VtLocalFarming
