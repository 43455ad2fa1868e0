/*
 * Collects the eaten-up plates of the player's home. Each becomes a slot that holds the field
 * object, its key and the bonus slots of its dish, and the slots are sorted at the end.
 */
#include "game/social/food/CDFoodEmpty.h"

#include "core/diagnostics/VtUtilCrash.h"
#include "engine/base/Format.h"
#include "game/field/model/CDFieldObject.h"
#include "game/player/CDHome.h"
#include "game/player/CDUser.h"
#include "generated/data/DBC_ItemData.h"

DESCRIBE(CDFoodEmpty, Context, OBSERVED(PriceValue), OBSERVED(IsPlura), OBSERVED(IsAbleRefresh))

CDFoodEmptySlot::CDFoodEmptySlot(std::shared_ptr<CDFieldObject> plate) : cdFieldObject(std::move(plate)) {
    if (!cdFieldObject) return;
    fieldObjectUniqueKey = cdFieldObject->FieldObject_UniqueKey();
    if (const Row<DBC_ItemData> dish = cdFieldObject->ItemData()) bonusSlotList = CDFoodEmptyBonusSlot::ListOf(*dish);
}

// Lists the empty plates in the order in which the inventory lists the dishes.
std::vector<CDFoodEmptySlot> CDFoodEmpty::GetFoodEmptySlotList() const {
    std::vector<CDFoodEmptySlot> plates;
    const CDUser* me = CDUser::Mine();
    if (!me) return plates;
    for (const std::shared_ptr<CDFieldObject>& dish : me->Home->GetAllFoodList()) {
        if (dish->RemainCount != 0) continue;
        // RemainCount must agree with the users at the plate. With EatableCnt 5 and 3 users, 2
        // portions would be free although RemainCount is 0, so the plate is reported and left out.
        // More users than EatableCnt count as 0 free.
        const int32_t free = std::max(0, dish->ItemData()->EatableCnt - int32_t(dish->EatingUserSlotList.size()));
        if (free == 0)
            plates.emplace_back(dish);
        else
            VtUtil::Crash_Exception("CDFoodEmpty.GetFoodEmptySlotList",
                                    Format("fieldObject_uniqueKey : {0}, remainCount : {1}, remainEatingCount : {2}",
                                           dish->FieldObject_UniqueKey(), dish->RemainCount, free),
                                    2);
    }
    // Sorts by SortIndex, then by ItemId. Plates of the same dish keep the home's order.
    std::ranges::stable_sort(plates, std::less(), [](const CDFoodEmptySlot& plate) {
        const Row<DBC_ItemData> dish = plate.cdFieldObject->ItemData();
        return std::pair(dish->SortIndex, dish->ItemId);
    });
    return plates;
}
