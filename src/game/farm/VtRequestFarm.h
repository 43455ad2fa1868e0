// The requests of farming. Planting, potions and harvests are batches: Start opens one, each Do takes one object that
// the finger has touched and shows the result at once, and End sends all of them in one request after waitSeconds.
//
// A closed batch belongs to its request, so the next drag can open another batch at once. When a request is refused
// or not answered, its objects return to their earlier state.
#pragma once

#include <cstdint>

#include "engine/base/Geometry.h"
#include "engine/scene/Routine.h"

class CDFarm;
class VtPlacementObject;

namespace VtRequest {

// Start: a batch is open. End: no batch is open, but one has not been answered yet.
enum class eBatchState : int32_t { None = 0, Start = 1, End = 2 };
eBatchState FarmingSelectState();
eBatchState UseAmpouleState();
eBatchState FarmingHarvestState();

// Each Start returns false while a batch is open, and each End while none is. An empty batch is not sent.

// Planting (VtRequestFarmSelect.cpp). The edit mode's wallet holds the money that is left for more seeds.
bool Start_Farming_Select();
// Plants a seed, or skips a plot whose item id isn't TargetItemID. False if the plot can't be planted, or if the last
// seed has been used.
bool Do_Farming_Select_One(VtPlacementObject& placementObject, int32_t farmID, int32_t TargetItemID);
bool End_Farming_Select(float waitSeconds);
// Queues one more product in a mine or a similar object. Does nothing once the batch has a product for every slot.
bool Do_Reserve_Farming_Select_One(VtPlacementObject& placementObject, int32_t farmID, int32_t targetItemID);
bool End_ReservedFarming_Select(float waitSeconds);

// Growth potions (VtRequestFarmAmpoule.cpp). The Do functions return whether the potion was poured and another one is
// left.
bool Start_Use_Ampoule(int32_t ampouleId);
bool Do_Use_Ampoule(VtPlacementObject& placementObject, const VtPlacementObject* selected, int32_t ampouleItemId);
bool End_Use_Ampoule(float waitSeconds);
bool Start_Use_Ampoule_ReservedFarming(int32_t ampouleId);
bool Do_Use_Ampoule_ReservedFarming(VtPlacementObject& placementObject, int32_t ampouleId, CDFarm& farm);
bool End_Use_Ampoule_ReservedFarming();

// Harvesting (VtRequestFarmHarvest.cpp).
bool Start_Farming_Harvest();
// Harvests an object, and returns whether it was ripe. If its yield doesn't fit into the bag, the player is told.
bool Do_Farming_Harvest_One(VtPlacementObject& placementObject);
bool End_Farming_Harvest(float waitSeconds);
// How many objects have been harvested since Start_Farming_Harvest; 0 after End_Farming_Harvest.
size_t CountHarvestEntities();
// Harvests one ripe slot of an object such as a mine. The icons of the yield fly from worldPos.
bool Do_ReservedFarming_Harvest_One(VtPlacementObject& placementObject, CDFarm& farm, const glm::vec3& worldPos);

// Paying (VtRequestFarm.cpp) for finishing a crop at once, or for another slot of a mine or a similar object.
bool Do_Farming_Complete(VtPlacementObject& placementObject);
// Whether a request of Do_Farming_Complete for this object is still unanswered.
bool IsBeingFinished(const VtPlacementObject& placementObject);
Routine _ImmediateReserveFarming(int64_t userFieldObjectId, int64_t reservedFarmRegTime);
Routine _ExpandFarmSlotSize(int64_t userFieldObjectId, int32_t farmSlotIndex, int32_t priceType);

}  // namespace VtRequest
