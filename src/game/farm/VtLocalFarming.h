// Farming in the tutorial, which never reaches the server. Crops ripen at the player's command, not with time.
// Each step is reported to VtTutorialManager.
#pragma once

#include <cstdint>

class VtPlacementObject;

namespace VtLocalFarming {

// Plants a crop, and takes its price from CDEditMode's EditProfile. Returns false if the player can't pay, or if the
// object isn't an empty plot with the item id TargetItemID.
bool Do_Farming_Select(VtPlacementObject& placementObject, int32_t farmID, int32_t TargetItemID);
// Ripen and harvest a crop that Do_Farming_Select has planted. For other crops, these functions return false.
bool Do_Farming_Complete(VtPlacementObject& placementObject);
bool Do_Farming_Harvest(VtPlacementObject& placementObject);
// A plot with a ripe crop that Do_Farming_Select has planted, or null.
VtPlacementObject* FindRipe();
// Removes all crops planted with Do_Farming_Select. The server doesn't know them.
void Uproot();

}  // namespace VtLocalFarming
