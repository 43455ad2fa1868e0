// The analytics reports about the bag, and about dishes and potions used in the home.
#include "game/analytics/TallyPlayManager.h"
#include "game/field/model/CDFieldObject.h"
#include "game/items/CDInventory.h"
#include "game/player/CDHome.h"
#include "game/player/CDUser.h"
#include "game/social/food/CDFoodEmpty.h"
#include "generated/data/DBC_InventoryExpandData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/TPEntity.h"
#include "generated/net/farming.h"
#include "generated/net/field.h"
#include "generated/net/items.h"
#include "generated/net/player.h"
#include "generated/net/shop.h"

namespace {

// This slug and the next line's category serve twice in TPStashWarehouse_ExpandStackItemInventory:
// they name the changed ability and also say what the payment was for. They are sent as they
// stand, so a new text would separate later events from earlier ones.
constexpr const char* custom_ability_slug_expandwarehouse = "창고 확장";
constexpr const char* custom_ability_category_slug_warehouse = "창고";
constexpr const char* from_category_slug_invitenpc = "주민초대";
constexpr const char* from_category_slug_emptyplate = "빈그릇치우기";
constexpr const char* from_category_slug_putawayplate = "음식 수거";
constexpr const char* where_to_category_slug_buff = "버프";

// The item of an object anywhere in the player's home, or null.
Row<DBC_ItemData> FindPlacedItem(int64_t uniqueKey) {
    const CDUser* me = CDUser::Mine();
    // Searches the home as it is now. Reports about a plate or dish must therefore be made before
    // the object is removed, or they find null and stash nothing.
    const auto object = me ? me->Home->GetFieldObjectByFieldObjectUniqueKey(uniqueKey) : nullptr;
    return object ? object->ItemData() : nullptr;
}

}  // namespace

// Stashes the income first, then the dismissals, then uploads. The income is worked out from the
// request and the item prices, not from the change of money. Clothes are looked up by key both for
// the price and for the dismissal, so the inventory must still contain them.
void TallyPlayManager::TPStashWarehouse_ItemSell(const SellItemReq& req, const SellItemRes& res, const UserMoney&) {
    // Returns false if the item has no row, which ends the whole report before the dismissals and
    // the upload. The amount is count times unit price in 64 bits, so 4 pieces at 150 give 600.
    const auto stashGain = [this](Row<DBC_ItemData> item, int64_t count) {
        if (item)
            TPStash_GetCurrencyByPriceType(
                item->SellPriceType, float(count * item->SellPriceValue),
                {GetTPDismissItemEntity(GetTPItemType(item)), inventory_category_slug(), item->GetName()});
        return item != nullptr;
    };
    for (const auto& [itemId, count] : req.sellStackItems)
        if (!stashGain(DBC_ItemData::GetData(itemId, true), count)) return;
    for (const int64_t key : req.sellUniqItems) {
        const auto clothing = CDUser::Mine() ? CDUser::Mine()->Inventory->GetUniqItemByUniqueKey(key) : nullptr;
        if (!clothing || !stashGain(clothing->ItemData(), 1)) return;
    }
    TPStash_DismissItem(res.sellStackItems);
    TPStash_DismissUniqItem(res.sellUniqItems);
    UploadData();
}

void TallyPlayManager::TPStashWarehouse_ExpandStackItemInventory(int32_t prevSlotCount,
                                                                 const ExpandStackItemInventoryRes& res,
                                                                 const UserMoney&) {
    const Row<DBC_InventoryExpandData> step = DBC_InventoryExpandData::GetData(res.stackItemInventoryId, true);
    if (!step || !CDUser::Mine()) return;
    const TPSource where{TPEntity::ChangeCustomAbility, custom_ability_category_slug_warehouse,
                         custom_ability_slug_expandwarehouse};
    // The price comes from the data row of the step that was bought, and the change of money that
    // is passed in isn't used.
    TPStash_UseCurrencyByPriceType(step->BuyPriceType, float(step->BuyPriceValue), where);
    // The new count is read from the inventory, which must therefore already be expanded, while
    // the old one has to be handed in because it can no longer be read. Going from 40 to 48 slots
    // is reported as to 48, from 40.
    TPStash_ChangeCustomAbility(where.slug, where.category_slug, CDUser::Mine()->Inventory->InventorySlotCount(),
                                prevSlotCount);
    UploadData();
}

void TallyPlayManager::TPStashWarehouse_InviteNPCFood(const InviteNpcFoodRes& res) {
    // The reply may have no eaten piece, and the dish may not be found in the home. In both cases
    // nothing is stashed or uploaded, because the dish gives the source its name.
    const Row<DBC_ItemData> dish = res.newAtePiece ? FindPlacedItem(res.newAtePiece->userFieldObjectId) : nullptr;
    if (!dish) return;
    // Compares the reply with the inventory, so it has to run before the reply's stacks are stored
    // there.
    TPStash_GetItemModified(res.modifiedInventoryStackItems,
                            {TPEntity::UseConsumable, from_category_slug_invitenpc, dish->GetName()});
    UploadData();
}

void TallyPlayManager::TPStashWarehouse_ClearFoodCooltime(const BuyInviteNpcFoodCoolTimeRes&,
                                                          const UserMoney& adjustMoney) {
    // No single dish is involved, so the category also fills the place of the slug. Only the
    // negative parts of the change are reported.
    TPStash_UseCurrency(adjustMoney,
                        {TPEntity::UseConsumable, from_category_slug_invitenpc, from_category_slug_invitenpc});
    UploadData();
}

void TallyPlayManager::TPStashWarehouse_RemoveEmptyPlate(const PutAwayEmptyPlateReq& req,
                                                         const PutAwayEmptyPlateRes& res,
                                                         const UserMoney& adjustMoney) {
    // The plate is identified by the request, and its object must still stand in the home.
    const Row<DBC_ItemData> dish = FindPlacedItem(req.fieldObjectId);
    if (!dish) return;
    const TPSource from{TPEntity::DismissConsumable, from_category_slug_emptyplate, dish->GetName()};
    // The dish counts as dismissed only now, when its empty plate is cleared. The money and items
    // found on it are then reported with that dismissal as their source.
    TPStash_DismissItem(dish->ItemId, 1);
    TPStash_GetCurrency(adjustMoney, from);
    TPStash_GetItemModified(res.stackItemInventory, from);
    UploadData();
}

void TallyPlayManager::TPStashWarehouse_RemoveEmptyPlateList(const List<int64_t>& emptyFoodUniqueKeyList) {
    // The bonuses of each plate are read from this list, so it must still contain the plates when
    // the report is made.
    const std::vector<CDFoodEmptySlot> plates = CDFoodEmpty::Get()->GetFoodEmptySlotList();
    for (const int64_t key : emptyFoodUniqueKeyList) {
        const Row<DBC_ItemData> dish = FindPlacedItem(key);
        const auto plate = std::ranges::find(plates, key, &CDFoodEmptySlot::fieldObjectUniqueKey);
        // A key without a dish or without a plate is skipped and the others are still reported,
        // unlike the single version, which gives up.
        if (!dish || plate == plates.end()) continue;
        const TPSource from{TPEntity::DismissConsumable, from_category_slug_emptyplate, dish->GetName()};
        TPStash_DismissItem(dish->ItemId, 1);
        for (const CDFoodEmptyBonusSlot& bonus : plate->bonusSlotList) {
            // An item id below 1 marks a bonus paid in money, for which the price fields apply.
            // Otherwise the item id and count do.
            if (bonus.ItemID < 1)
                TPStash_GetCurrencyByPriceType(bonus.PriceType, float(bonus.PriceValue), from);
            else
                TPStash_GetItem(bonus.ItemID, float(bonus.ItemCount), from);
        }
    }
    // Called once after the loop, so that clearing many plates doesn't start an upload for each.
    UploadData();
}

void TallyPlayManager::TPStashWarehouse_PutAwayPlate(const PutAwayRemainedFoodReq& req, const PutAwayRemainedFoodRes&,
                                                     const UserMoney& adjustMoney) {
    const Row<DBC_ItemData> dish = FindPlacedItem(req.fieldObjectId);
    if (!dish) return;
    TPStash_DismissItem(dish->ItemId, 1);
    // Leftover food has its own category, which keeps this income apart from that of empty plates.
    // Only positive parts of the change are reported.
    TPStash_GetCurrency(adjustMoney, {TPEntity::DismissConsumable, from_category_slug_putawayplate, dish->GetName()});
    UploadData();
}

void TallyPlayManager::TPStashWarehouse_UseAmple(const UseAmpouleFarmObjectWithReservationRes& res) {
    const Row<DBC_ItemData> plot = FindPlacedItem(res.userFieldObjectId);
    if (!plot) return;
    // What was used up is found by comparing the reply with the inventory, which must still hold
    // the old counts. The plot that receives the effect is named as the place of use.
    TPStash_UseItemModified(res.stackItemInfo,
                            {TPEntity::ChangeCustomAbility, where_to_category_slug_buff, plot->GetName()});
    UploadData();
}
