/*
 * Shows crop changes on placed objects and sends a harvest's yield to the HUD. MatchTemplate swaps
 * an object whose resource no longer fits its record, and TakeSortingOrder draws the successor at
 * the old depth. The answer of IsUsedUp selects the animation in PlayHarvest, whose returned
 * length tells the caller how long to wait.
 */
#include "game/farm/FarmDisplay.h"

#include "game/field/model/CDFieldObject.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/hud/RewardFlight.h"
#include "generated/data/DBC_FarmData.h"
#include "generated/enums/Ref_RewardType.h"
#include "generated/enums/Type_FarmType.h"

VtPlacementObject* FarmDisplay::MatchTemplate(VtPlacementObject& object) {
    ObjectManager* objects = ObjectManager::instance.Get();
    // The record, layer and order are taken before RemoveFurniture, because the successor needs
    // them. Callers must go on with the returned pointer instead of `object`.
    const VtPlacementObject::Record record = object.contextData;
    if (!objects || !record || object.IsSameResourceName(*record)) return &object;
    const std::string layerName = object.MyLastSortingLayerName;
    const int32_t order = object.MyStartSortingOrder;
    objects->RemoveFurniture(object, false);
    objects->AddFurniture(record, false, false);
    VtPlacementObject* fresh = objects->ApplyContextDataByClientKey(record->FieldObject_ClientKey, record);
    if (!fresh) return nullptr;
    TakeSortingOrder(*fresh, layerName, order);
    VtFieldDepthChecker::AddToSettingDepthDic(fresh);
    return fresh;
}

void FarmDisplay::TakeSortingOrder(VtPlacementObject& object, const std::string& layerName, int32_t order) {
    object.MyLastSortingLayerName = layerName;
    object.MyStartSortingOrder = order;
    object.SetSpriteDepth(layerName, order);
}

bool FarmDisplay::IsUsedUp(const VtPlacementObject& object) {
    const Row<DBC_FarmData> crop = object.CurrentFarm() ? object.CurrentFarm()->FarmData() : nullptr;
    // RemainCount still includes the harvest in progress: 1 means that this is the last one, while
    // 2 leaves another.
    return crop && crop->FarmType == Type_FarmType::CONSUMETYPE && object.contextData->RemainCount < 2;
}

float FarmDisplay::PlayHarvest(VtPlacementObject& object, bool isUsedUp) {
    using enum eVtPlacementAnimState;
    const eVtPlacementAnimState state = isUsedUp ? Produce_Select_Remove : Produce_Select_Complete;
    object.SetAniState(Char_Farming_Complete, true);
    object.SetAniState(state, false);
    return object.GetAniDuration(state);
}

void FarmDisplay::FlyYield(const CDFarm& farm, const HarvestTotals& totals, const glm::vec3& itemsFrom,
                           const glm::vec3& expFrom) {
    RewardFlight yield;
    for (const CDFarm::Yield* items : {&farm.BaseItemDic, &farm.RareItemDic, &farm.QuestItemDic})
        for (const auto& [itemId, count] : *items)
            yield.Add(
                {.rewardType = Ref_RewardType::ITEM, .itemid = itemId, .itemAmount = count, .total = totals.usedSlots});
    // The items leave before the experience is added, so that the two can start from different
    // points.
    yield.FlyFromField(itemsFrom);
    yield.Add({.rewardType = Ref_RewardType::EXP, .itemAmount = farm.RewardUserExp(), .total = totals.exp});
    yield.FlyFromField(expFrom);
}
