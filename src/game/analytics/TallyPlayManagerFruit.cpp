/*
 * Queues the analytics events for planting, for payments on a growing crop and for harvests. The
 * functions for several plots hand the work to the _One functions, which can also be called alone.
 * Payments use the plot's name as category and the crop's name as slug, while harvested items use
 * their own name as slug. Harvest reports read the yield from the objects in the player's home, so
 * those objects must still be in their state before the harvest.
 */
#include "game/analytics/TallyPlayManager.h"
#include "game/farm/CDFarm.h"
#include "game/field/model/CDFieldObject.h"
#include "game/player/CDHome.h"
#include "game/player/CDUser.h"
#include "generated/data/DBC_FarmData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/TPEquipStatus.h"
#include "generated/net/field.h"
#include "net/ModifiedInfo.h"

// All crops of a batch are paid for together, so the price is reported once, with the first crop.
void TallyPlayManager::TPStashFruit_FarmStart(const Dict<int64_t, UserFieldObject>& dicUpdatedUserFieldObjects,
                                              const UserMoney& adjustMoney) {
    // The guard is needed because begin() of an empty dictionary must not be dereferenced. With
    // three planted plots, the one payment carries the names of the first entry's plot and crop.
    if (!dicUpdatedUserFieldObjects.empty()) {
        const auto& [key, first] = *dicUpdatedUserFieldObjects.begin();
        TPStashFruit_FarmStart_One(first.itemId, first.farmingDataId, adjustMoney);
    }
    UploadData();
}

void TallyPlayManager::TPStashFruit_FarmStart_One(int32_t itemId, int32_t farmDataId, const UserMoney& adjustMoney) {
    const Row<DBC_ItemData> plot = DBC_ItemData::GetData(itemId, true);
    const Row<DBC_FarmData> crop = DBC_FarmData::GetData(farmDataId, true);
    if (!plot || !crop) return;
    // The first item of the yield decides the payment's entity, so a crop that lists no items gets
    // no payment event.
    if (!crop->GetItemIdArray.empty()) {
        const ItemType yield = GetTPItemType(DBC_ItemData::GetData(crop->GetItemIdArray[0], true));
        TPStash_UseCurrency(adjustMoney, {GetTPGetItemEntity(yield), GetTPGameDataName(plot), GetTPGameDataName(crop)});
    }
    UploadData();
}

void TallyPlayManager::TPStashFruit_FarmCashComplete(const UserFieldObject& farmUserFieldObject,
                                                     const UserMoney& adjustMoney) {
    const Row<DBC_ItemData> plot = DBC_ItemData::GetData(farmUserFieldObject.itemId, true);
    const Row<DBC_FarmData> crop = DBC_FarmData::GetData(farmUserFieldObject.farmingDataId, true);
    if (!plot || !crop) return;
    // Here the entity comes from the plot's item type and not from the yield, unlike in
    // TPStashFruit_FarmStart_One.
    TPStash_UseCurrency(adjustMoney,
                        {GetTPGetItemEntity(GetTPItemType(plot)), GetTPGameDataName(plot), GetTPGameDataName(crop)});
    UploadData();
}

// Objects in `updated` stay in the home and only give their yield. Objects in `removed` also leave
// it, so they are reported as unequipped and dismissed as well. The reply is used only for its
// keys; a key that isn't in the home is skipped.
void TallyPlayManager::TPStashFruit_FarmHarvest(const ModifiedInfo<int64_t, UserFieldObject>& fieldObjectModifiedInfo) {
    const CDUser* me = CDUser::Mine();
    if (!me) return;
    for (const auto& [key, record] : fieldObjectModifiedInfo.updated)
        if (const auto object = me->Home->GetFieldObjectByFieldObjectUniqueKey(key))
            TPStashFruit_FarmHarvest_One(*object);
    for (const int64_t key : fieldObjectModifiedInfo.removed) {
        const auto object = me->Home->GetFieldObjectByFieldObjectUniqueKey(key);
        if (!object) continue;
        const Row<DBC_ItemData> item = object->ItemData();
        TPStashFruit_FarmHarvest_One(*object);
        TPStash_EquipItem(object->Item_ID(), TPEquipStatus::Unequip);
        TPStash_DismissItem(object->Item_ID(), 1);
        // The points are negated because the home loses them: an object worth 30 points is
        // reported as -30.
        TPStash_DecoModify(-GetTPDecoPoint(object->Item_ID()), {GetTPDismissItemEntity(GetTPItemType(item)),
                                                                farm_category_slug(), GetTPGameDataName(item)});
    }
    UploadData();
}

void TallyPlayManager::TPStashFruit_FarmHarvest_One(const CDFieldObject& farmCDFieldObject) {
    const Row<DBC_ItemData> plot = farmCDFieldObject.ItemData();
    if (!plot) return;
    // An object without a farm queues no items. Base and rare yields are reported separately, so 3
    // of one base item and 1 of a rare item make two calls, each with its own source.
    if (const CDFarm* farm = farmCDFieldObject.CurrentFarm().get())
        for (const CDFarm::Yield* yield : {&farm->BaseItemDic, &farm->RareItemDic})
            for (const auto& [itemId, count] : *yield)
                if (const Row<DBC_ItemData> item = DBC_ItemData::GetData(itemId, true))
                    TPStash_GetItem(
                        itemId, float(count),
                        {GetTPGetItemEntity(GetTPItemType(item)), GetTPGameDataName(plot), GetTPGameDataName(item)});
    UploadData();
}
