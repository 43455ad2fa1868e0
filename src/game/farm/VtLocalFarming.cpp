/*
 * Plants, ripens and harvests crops on the client alone. Do_Farming_Select takes the price, starts
 * the crop and enters the plot's key in `planted`; the other functions work only on plots in this
 * set. Do_Farming_Complete makes such a crop ripe, and Do_Farming_Harvest starts _Harvest_One,
 * which plays the animation, empties the plot and removes the key. Uproot clears whatever is still
 * planted.
 */
#include "game/farm/VtLocalFarming.h"

#include "core/tasks/VtTask.h"
#include "game/edit/CDEditMode.h"
#include "game/farm/FarmDisplay.h"
#include "game/farm/VtRequestFarm.h"
#include "game/field/balloons/VtUIPanelFieldBalloon.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/hud/CDLevelInfo.h"
#include "game/items/CDInventory.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/shop/VtUtilPrice.h"
#include "game/tutorial/VtTutorialManager.h"
#include "generated/data/DBC_FarmData.h"

namespace {

using Status = CDFarm::eStatus;

// Keys are kept instead of pointers, so a plot that has left the field is simply not found by
// FindPlot. A reset of the player empties the set.
std::set<int64_t> planted;  // the plots' unique keys
const VtGameReset reset(VtGameReset::Player, [] { planted.clear(); });

VtPlacementObject* FindPlot(int64_t key) {
    return ObjectManager::instance ? ObjectManager::instance->GetFurnitureByFieldObjectUniqueKey(key) : nullptr;
}

// A true result also guarantees that the object has a farm, which the callers use without another
// check.
bool IsPlanted(const VtPlacementObject& object) {
    return object.CurrentFarm() && planted.contains(object.FieldObject_UniqueKey());
}

// The routine shares ownership of the farm, so the farm outlives the wait even if the object
// doesn't.
Routine _Harvest_One(Ref<VtPlacementObject> object, std::shared_ptr<CDFarm> cdFarm) {
    // The key and the centre are read before the wait, because the object may be gone afterwards.
    const int64_t key = object->FieldObject_UniqueKey();
    const glm::vec3 centre = object->GridCenterPosition();
    if (VtTutorialManager* tutorial = VtTutorialManager::Running())
        tutorial->CheckTutorialItemHarvestOne(cdFarm->Farm_ID());
    // While this status is set, Do_Farming_Harvest refuses the plot, so a second tap can't start
    // another harvest during the animation.
    cdFarm->SetCurrentStatus(Status::HarvestByClientStart);
    if (const float seconds = FarmDisplay::PlayHarvest(*object, FarmDisplay::IsUsedUp(*object)); seconds > 0)
        co_await Seconds(seconds);

    cdFarm->SetCurrentStatus(Status::HarvestByClientEnd);
    cdFarm->Clear();
    if (VtPlacementObject* plot = object ? FarmDisplay::MatchTemplate(*object) : nullptr)
        plot->SetAniState(eVtPlacementAnimState::Produce_Normal_Ready, true);
    if (const CDUser* me = CDUser::Mine())
        FarmDisplay::FlyYield(
            *cdFarm, {me->LevelInfo->UserExp() + cdFarm->RewardUserExp(), me->Inventory->CurrentInventorySlotCount()},
            centre, centre);
    // The key stays in the set during the animation, so until then Uproot still finds this plot.
    planted.erase(key);
}

}  // namespace

bool VtLocalFarming::Do_Farming_Select(VtPlacementObject& placementObject, int32_t farmID, int32_t TargetItemID) {
    const VtPlacementObject::Record record = placementObject.contextData;
    if (!record || record->FarmingKind() != CDFieldObject::eFarmingKind::BaseFarming) return false;
    CDFarm& farm = *record->CurrentFarm();
    // A farm id above 0 means that the plot already has a crop.
    if (farm.Farm_ID() > 0 || farm.CurrentStatus() != Status::Ready) return false;
    if (VtTutorialManager* tutorial = VtTutorialManager::Running()) tutorial->CheckTutorialItemFarming(farmID);
    const Row<DBC_FarmData> seed = DBC_FarmData::GetData(farmID, true);
    if (record->Item_ID() != TargetItemID || !seed) return false;
    // Payment is the last condition, so a plot or seed refused above costs nothing. If the player
    // can't pay, a message says so and the plot stays empty.
    if (!CDEditMode::Get()->EditProfile->PaymentPrice(seed->BuyPriceType, seed->BuyPriceValue, false)) {
        VtUtil::ShowNotEnoughValueMsgBox(seed->BuyPriceType);
        VtRequest::End_Farming_Select(0);
        return false;
    }
    farm.SetFarm_ID(farmID);
    if (VtPlacementObject* plot = FarmDisplay::MatchTemplate(placementObject))
        plot->SetAniState(eVtPlacementAnimState::Char_Farming_Start, true);
    farm.InitFarmingByTutorial(seed, true, true);
    // From here on, the other functions of this namespace accept the crop.
    planted.insert(record->FieldObject_UniqueKey());
    return true;
}

bool VtLocalFarming::Do_Farming_Complete(VtPlacementObject& placementObject) {
    if (!IsPlanted(placementObject)) return false;
    if (VtTutorialManager* tutorial = VtTutorialManager::Running())
        tutorial->CheckTutorialItemHarvestNow(placementObject.contextData->Item_ID());
    CDFarm& farm = *placementObject.CurrentFarm();
    // Ripeness is set directly, whatever time the crop has left. FindRipe goes by the status.
    farm.FarmState = eVtFarmState::Complete;
    farm.SetCurrentStatus(Status::Complete);
    return true;
}

// Returns true as soon as the routine has been started; the plot is emptied only after the
// animation.
bool VtLocalFarming::Do_Farming_Harvest(VtPlacementObject& placementObject) {
    if (!IsPlanted(placementObject) || placementObject.CurrentFarm()->CurrentStatus() == Status::HarvestByClientStart)
        return false;
    VtTask::StartRoutine(_Harvest_One(&placementObject, placementObject.contextData->CurrentFarm()));
    return true;
}

// The set is sorted, so among several ripe crops the one with the smallest key is returned. Keys
// whose plot isn't found are passed over.
VtPlacementObject* VtLocalFarming::FindRipe() {
    for (const int64_t key : planted)
        if (VtPlacementObject* object = FindPlot(key);
            object && object->CurrentFarm() && object->CurrentFarm()->CurrentStatus() == Status::Complete)
            return object;
    return nullptr;
}

void VtLocalFarming::Uproot() {
    // The set is emptied before the loop, so the loop runs over its own copy, and keys without a
    // plot are dropped as well. Crops are removed at any stage, ripe or not.
    for (const int64_t key : std::exchange(planted, {})) {
        VtPlacementObject* object = FindPlot(key);
        if (!object || !object->CurrentFarm()) continue;
        object->CurrentFarm()->Clear();
        if (VtUIPanelFieldBalloon::instance) VtUIPanelFieldBalloon::instance->RemoveFarmingBalloon(*object);
        if (VtPlacementObject* plot = FarmDisplay::MatchTemplate(*object))
            plot->SetAniState(eVtPlacementAnimState::Produce_Normal_Ready, true);
    }
}
