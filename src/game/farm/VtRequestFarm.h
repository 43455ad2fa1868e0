// The requests of farming. When the player drags a seed, a potion or a tool over several objects, one request sends all
// changes as a batch. A Start function opens the batch. A Do function adds one object, and shows the change at once. An
// End function closes the batch, and sends it after waitSeconds.
//
// The next drag can open a new batch before the server has answered. If the server refuses a batch or doesn't answer,
// the batch's objects return to their earlier state.
#pragma once

#include <cstdint>

#include "engine/base/Geometry.h"
#include "engine/scene/Routine.h"

class CDFarm;
class VtPlacementObject;

namespace VtRequest {

// Start: a drag has opened a batch. End: the batch is closed, but the server hasn't answered.
enum class eBatchState : int32_t { None = 0, Start = 1, End = 2 };
eBatchState FarmingSelectState();
eBatchState UseAmpouleState();
eBatchState FarmingHarvestState();

// The Start functions return false if a batch is already open. The End functions return false if no batch is open, and
// never send an empty batch.

// Planting (VtRequestFarmSelect.cpp). CDEditMode's EditProfile holds the money that is left for more seeds.
bool Start_Farming_Select();
// Plants a seed if the plot's item id is TargetItemID. Returns false if the drag must end, such as when no seed is
// left.
bool Do_Farming_Select_One(VtPlacementObject& placementObject, int32_t farmID, int32_t TargetItemID);
bool End_Farming_Select(float waitSeconds);
// Queues one more product in a mine or a similar object. Never queues more products than the object has slots.
bool Do_Reserve_Farming_Select_One(VtPlacementObject& placementObject, int32_t farmID, int32_t targetItemID);
bool End_ReservedFarming_Select(float waitSeconds);

// Growth potions (VtRequestFarmAmpoule.cpp). Do_Use_Ampoule and Do_Use_Ampoule_ReservedFarming pour a potion on a crop.
// They return true if that worked and another potion is left.
bool Start_Use_Ampoule(int32_t ampouleId);
bool Do_Use_Ampoule(VtPlacementObject& placementObject, const VtPlacementObject* selected, int32_t ampouleItemId);
bool End_Use_Ampoule(float waitSeconds);
bool Start_Use_Ampoule_ReservedFarming(int32_t ampouleId);
bool Do_Use_Ampoule_ReservedFarming(VtPlacementObject& placementObject, int32_t ampouleId, CDFarm& farm);
bool End_Use_Ampoule_ReservedFarming();

// Harvesting (VtRequestFarmHarvest.cpp).
bool Start_Farming_Harvest();
// Harvests an object, and returns whether the object was ripe. If the yield doesn't fit into the bag, tells the player,
// and doesn't harvest the object.
bool Do_Farming_Harvest_One(VtPlacementObject& placementObject);
bool End_Farming_Harvest(float waitSeconds);
// How many objects have been harvested since Start_Farming_Harvest; 0 after End_Farming_Harvest.
size_t CountHarvestEntities();
// Harvests one ripe slot of an object such as a mine. The icons of the yield fly from worldPos.
bool Do_ReservedFarming_Harvest_One(VtPlacementObject& placementObject, CDFarm& farm, const glm::vec3& worldPos);

// Purchases (VtRequestFarm.cpp). The player pays to finish a crop or a mine's order at once, or to get another slot in
// a mine.
bool Do_Farming_Complete(VtPlacementObject& placementObject);
// Whether Do_Farming_Complete has sent a request for this object, and the server hasn't answered it yet.
bool IsBeingFinished(const VtPlacementObject& placementObject);
Routine _ImmediateReserveFarming(int64_t userFieldObjectId, int64_t reservedFarmRegTime);
Routine _ExpandFarmSlotSize(int64_t userFieldObjectId, int32_t farmSlotIndex, int32_t priceType);

}  // namespace VtRequest
