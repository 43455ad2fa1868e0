// Farming in the tutorial, which never reaches the server. Crops ripen at the player's command, not with time.
// Each step is reported to VtTutorialManager.
#pragma once

#include <cstdint>

class VtPlacementObject;

namespace VtLocalFarming {

// Plants a crop, and takes its price from CDEditMode's EditProfile. Returns false if the player can't pay, if the plot
// isn't empty, or if its item id isn't TargetItemID.
bool Do_Farming_Select(VtPlacementObject& placementObject, int32_t farmID, int32_t TargetItemID);
// Both functions return false for a crop that Do_Farming_Select hasn't planted.
bool Do_Farming_Complete(VtPlacementObject& placementObject);  // makes the crop ripe
bool Do_Farming_Harvest(VtPlacementObject& placementObject);
// A plot with a ripe crop that Do_Farming_Select has planted, or null.
VtPlacementObject* FindRipe();
// Removes all crops planted with Do_Farming_Select. The server doesn't know them.
void Uproot();

}  // namespace VtLocalFarming
