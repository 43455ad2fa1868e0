// Collects events about items, currencies and pets for the next report to the analytics service.
#include "data/rules/PetMath.h"
#include "game/analytics/TallyPlayManager.h"
#include "game/analytics/TPRecords.h"
#include "game/items/CDInventory.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_LBGoods.h"
#include "generated/data/DBC_PetData.h"
#include "generated/data/DBC_PriceType.h"
#include "generated/data/DBC_ReformItemData.h"
#include "generated/enums/Ref_CraftType.h"
#include "generated/enums/Ref_ItemType.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/enums/TPEntity.h"
#include "generated/enums/TPEquipStatus.h"
#include "generated/enums/TPOperation.h"
#include "generated/enums/Type_ItemPlaceType.h"
#include "generated/enums/Type_ItemUseAloneType.h"
#include "generated/net/items.h"
#include "generated/net/pet.h"
#include "generated/net/player.h"
#include "generated/net/reward.h"

namespace {

using ItemType = TallyPlayManager::ItemType;
using Price = Ref_PriceType;

// The analytics service's events for one type of item.
struct TypeEvents {
    // An empty operation means the service has no such event for the type, and the methods that
    // look it up then stash nothing. Equipment, for example, has no `use`, so TPStash_UseItem
    // stays silent for it.
    std::optional<TPOperation> get, use, dismiss, equip;
    // The entities name the event that a related gain or payment comes from. They default to Etc,
    // so a row that leaves out the last one, as the consumable row does, still yields a usable
    // value.
    TPEntity getEntity = TPEntity::Etc, dismissEntity = TPEntity::Etc, equipEntity = TPEntity::Etc;
};

// Holds the whole mapping from item type to events, which the Stash and entity methods below look
// up. The rows fill TypeEvents by position: get, use, dismiss, equip, then the entities for get,
// dismiss and equip. An empty pair of braces keeps the place of an operation that doesn't exist,
// so the later ones don't shift.
TypeEvents EventsOf(ItemType type) {
    using O = TPOperation;
    using E = TPEntity;
    switch (type) {
        case ItemType::Equipment:
            return {O::GetEquipment,  {}, O::DismissEquipment, O::EquipEquipment, E::GetEquipment, E::DismissEquipment,
                    E::EquipEquipment};
        case ItemType::Consumable:
            return {O::GetConsumable, O::UseConsumable,    O::DismissConsumable, {},
                    E::GetConsumable, E::DismissConsumable};
        case ItemType::Cosmetic:
            return {O::GetCosmetic,  {}, O::DismissCosmetic, O::EquipCosmetic, E::GetCosmetic, E::DismissCosmetic,
                    E::EquipCosmetic};
        case ItemType::Token:
            return {O::GetToken, O::UseToken, O::DismissToken, {}, E::GetToken, E::DismissToken};
        case ItemType::Material:
            return {O::GetMaterial, O::UseMaterial, O::DismissMaterial, {}, E::GetMaterial, E::DismissMaterial};
        case ItemType::Infrastructure:
            return {O::GetInfrastructure,     {},
                    O::DismissInfrastructure, O::EquipInfrastructure,
                    E::GetInfrastructure,     E::DismissInfrastructure,
                    E::EquipInfrastructure};
        case ItemType::RandomBox:
            return {O::GetRandomBox, {}, O::DismissRandomBox, {}, E::GetRandomBox, E::DismissRandomBox};
        // Currency has an entity but no operations, because its gains go through StashCurrency,
        // which needs a price type and a balance. TPStash_GetItem therefore has to divert this
        // type before it looks for a `get` event.
        case ItemType::Currency:
            return {.getEntity = E::GetCurrency};
        // Types without a row get no operation at all, so items of type Etc are passed over
        // silently.
        default:
            return {};
    }
}

Row<DBC_ItemData> ItemRow(int32_t itemId) { return DBC_ItemData::GetData(itemId, false); }
// Accepts a null row: GetTPItemType turns it into Etc, which has no operations. Callers that act
// only on a present operation therefore never use a null row.
TypeEvents EventsOf(Row<DBC_ItemData> item) { return EventsOf(TallyPlayManager::GetTPItemType(item)); }

Row<DBC_ReformItemData> ReformRow(int32_t itemId) {
    // Ids up to ReformGradeStep are not looked up among the reformed items and give null, which
    // makes the callers fall back to the plain item row.
    return itemId > ReformGradeStep ? DBC_ReformItemData::GetData(itemId, false) : nullptr;
}

bool IsWorkbench(const DBC_ItemData& item) {
    // Both NONE and Max mean that the item isn't a workbench.
    return item.CraftObjType != Ref_CraftType::NONE && item.CraftObjType != Ref_CraftType::Max;
}

std::string CategoryOf(const DBC_ItemData& item) {
    // The workbench test comes first, so a workbench that also has the PRODUCETYPE place type is
    // still filed under crafting.
    if (IsWorkbench(item)) return TallyPlayManager::craft_category_slug();
    if (item.PlaceType == Type_ItemPlaceType::PRODUCETYPE) return TallyPlayManager::farm_category_slug();
    return TallyPlayManager::inventory_category_slug();
}

// Null while there is no current user. The methods that compare a reply with the inventory then
// report nothing.
const CDInventory* MyInventory() { return CDUser::Mine() ? CDUser::Mine()->Inventory.get() : nullptr; }

std::optional<int32_t> UniqueItemId(int64_t itemKey) {
    // The key is resolved through the current inventory, so this must run while the item is still
    // there. Afterwards the key finds nothing and the event is lost without notice.
    const auto item = MyInventory() ? MyInventory()->GetUniqItemByUniqueKey(itemKey) : nullptr;
    return item ? std::optional(item->Item_ID) : std::nullopt;
}

// The ids of the items that a reply takes out of the inventory, and how many of each it takes.
std::vector<std::pair<int32_t, float>> LossesOf(const TallyPlayManager::StackChanges& changes) {
    std::vector<std::pair<int32_t, float>> losses;
    // The inventory must still hold the counts from before the reply. If the reply had already
    // been applied, each difference below would be zero and removed items could no longer be
    // found.
    const CDInventory* inventory = MyInventory();
    if (!changes || !inventory) return losses;
    // A reply gives the new count of an updated stack, not the change. With 5 in the inventory and
    // 3 in the reply, 2 are lost; with 3 and 5 the result is -2, and the stack is left to
    // TPStash_GetItemModified. The subtraction is done in 64 bits before the conversion to float.
    for (const auto& [itemId, stack] : changes->updated)
        if (const int64_t lost = int64_t(inventory->GetMyStackItemCount(itemId)) - stack.count; lost > 0)
            losses.emplace_back(itemId, float(lost));
    // For removed items the reply names only the id, so the amount lost is the count that the
    // inventory still shows. Ids that the inventory doesn't have are skipped.
    for (const int32_t itemId : changes->removed)
        if (const auto stacks = inventory->StackItemList.OfItem(itemId); !stacks.empty())
            losses.emplace_back(itemId, float(stacks.front()->Item_Count()));
    return losses;
}

// Splits a change of money into its currencies, in the order in which they are reported. Star jewels are left out.
std::array<std::pair<Price, int64_t>, 5> PartsOf(const UserMoney& money) {
    // The signs are kept: TPStash_GetCurrency picks the positive parts and TPStash_UseCurrency the
    // negative ones. Free and paid cash become one amount, so -30 free and -20 paid are reported
    // as a single payment of 50. The sum is widened first so that it can't overflow 32 bits.
    return {{{Price::GOLD, money.gold},
             {Price::HEART, money.heart},
             {Price::CASH, int64_t(money.cashFree) + money.cashPay},
             {Price::MPOINT, money.mPoint},
             {Price::DBADGE, money.dBadge}}};
}

}  // namespace

// Chooses the row of EventsOf for an item, and with it which events can be reported. A change here
// moves items between the get, use, dismiss and equip events everywhere.
ItemType TallyPlayManager::GetTPItemType(Row<DBC_ItemData> item) {
    if (!item) return ItemType::Etc;
    switch (item->ItemType) {
        case Ref_ItemType::MATERIALITEM:
            return ItemType::Material;
        case Ref_ItemType::USEITEM:
            // Tickets and boxes are picked out of the usable items first; whatever remains is a
            // consumable.
            if (item->UseAloneType == Type_ItemUseAloneType::TICKET) return ItemType::Token;
            return item->UseAloneType == Type_ItemUseAloneType::BOXITEM ? ItemType::RandomBox : ItemType::Consumable;
        case Ref_ItemType::PLACEITEM:
            // The order of these tests matters: food that can be placed counts as a consumable
            // whatever its other fields say, and a workbench is infrastructure even if it can be
            // sold.
            if (item->Eatable) return ItemType::Consumable;
            if (IsWorkbench(*item)) return ItemType::Infrastructure;
            return item->PlaceType == Type_ItemPlaceType::PRODUCETYPE || item->IsSell ? ItemType::Equipment
                                                                                      : ItemType::Infrastructure;
        case Ref_ItemType::CLOTHITEM:
            // Clothes count as equipment only if they carry at least one buff; without one they
            // are purely cosmetic.
            return item->BuffIDArray.empty() ? ItemType::Cosmetic : ItemType::Equipment;
        case Ref_ItemType::MONEYITEM:
        case Ref_ItemType::GETGOLDITEM:
        case Ref_ItemType::GETCASHITEM:
        case Ref_ItemType::GETHEARTITEM:
            return ItemType::Currency;
        // These two are reported as tokens, not as currency, although MPOINT and DBADGE are also
        // price types. TPStash_GetItem therefore stashes them as ordinary items, without a
        // balance.
        case Ref_ItemType::GETMPOINTITEM:
        case Ref_ItemType::GETDBADGEITEM:
            return ItemType::Token;
        default:
            return ItemType::Etc;
    }
}

TPEntity TallyPlayManager::GetTPGetItemEntity(ItemType tpItemType) { return EventsOf(tpItemType).getEntity; }
TPEntity TallyPlayManager::GetTPDismissItemEntity(ItemType tpItemType) { return EventsOf(tpItemType).dismissEntity; }
TPEntity TallyPlayManager::GetTPEquipEntity(Row<DBC_ItemData> itemData) { return EventsOf(itemData).equipEntity; }
// True for consumables, tokens and materials, the types with a `use` event. Callers use it to
// decide whether an item that was spent is reported as used or as dismissed.
bool TallyPlayManager::GetTPIsUsableItemType(ItemType tpItemType) { return EventsOf(tpItemType).use.has_value(); }

Price TallyPlayManager::GetPriceType(Price priceType) {
    // Gold isn't in the list because it is also the fallback: any price type not named here is
    // treated as gold.
    const bool isKnown = priceType == Price::CASH || priceType == Price::HEART || priceType == Price::MPOINT ||
                         priceType == Price::DBADGE || priceType == Price::STARJEWEL;
    return isKnown ? priceType : Price::GOLD;
}

// Returns the balance at the moment of the call, so the reported total depends on whether the
// profile has been updated yet. It is empty without a user and for unknown price types, which lets
// callers tell a missing balance from a balance of zero.
std::optional<float> TallyPlayManager::GetTPCurrencyTotalQuantity(Price priceType) {
    if (!CDUser::Mine()) return std::nullopt;
    const CDProfile& profile = *CDUser::Mine()->Profile;
    if (priceType == Price::GOLD) return float(profile.Gold());
    if (priceType == Price::CASH) return float(profile.Cash());
    if (priceType == Price::HEART) return float(profile.Heart());
    if (priceType == Price::MPOINT) return float(profile.MPoint());
    if (priceType == Price::DBADGE) return float(profile.BadgePoint());
    if (priceType == Price::STARJEWEL) return float(profile.StarJewel());
    return std::nullopt;
}

int32_t TallyPlayManager::GetTPItemLevel(int32_t itemId) {
    const Row<DBC_ItemData> item = ItemRow(itemId);
    if (!item) return 1;
    const Row<DBC_ReformItemData> reformed = ReformRow(itemId);
    // The reform grade takes the place of the item's own grade. A plain item is at least level 1,
    // so a grade of 0 is reported as 1, the same value as for an unknown item.
    return reformed ? reformed->ReformGrade : std::max(1, item->Grade);
}

int32_t TallyPlayManager::GetTPDecoPoint(int32_t itemId) {
    // A reformed item has its own points, which replace those of the item row instead of adding to
    // them. Unknown items give 0, and TPStash_DecoModify ignores a change of 0.
    if (const Row<DBC_ReformItemData> reformed = ReformRow(itemId)) return reformed->DecoPoint;
    const Row<DBC_ItemData> item = ItemRow(itemId);
    return item ? item->DecoPoint : 0;
}

int32_t TallyPlayManager::GetPetLevel(const UserPetInfo& petInfo) {
    const Row<DBC_PetData> pet = DBC_PetData::GetData(petInfo.petId, false);
    // The leading colons are needed: without them the name would find this method and not the free
    // function that derives the level from experience, grade and evolution step. An unknown pet
    // has level 0.
    return pet ? ::GetPetLevel(petInfo.petExp, pet->PetGrade, petInfo.evolutionStep).level : 0;
}

// The other overloads, the random box methods and the bundles all end here, so the choice between
// item and currency is made in one place.
void TallyPlayManager::TPStash_GetItem(int32_t itemId, float item_quantity, const TPSource& from) {
    const Row<DBC_ItemData> item = ItemRow(itemId);
    if (GetTPItemType(item) == ItemType::Currency) return TPStash_GetCurrencyByItemID(itemId, item_quantity, from);
    if (const auto get = EventsOf(item).get)
        Stash(*get, GetTPGameDataName(item), item_quantity, from.entity, from.category_slug, from.slug);
}

void TallyPlayManager::TPStash_GetItem(const List<int32_t>& itemIds, const List<int32_t>& itemCounts,
                                       const TPSource& from) {
    // Ids and counts are paired by index. If the lists differ in length the surplus is ignored: 3
    // ids with 2 counts give two events.
    for (size_t i = 0; i < std::min(itemIds.size(), itemCounts.size()); ++i)
        TPStash_GetItem(itemIds[i], float(itemCounts[i]), from);
}

void TallyPlayManager::TPStash_GetItem(const ItemCounts& stackitems, const TPSource& from) {
    for (const auto& [itemId, count] : stackitems) TPStash_GetItem(itemId, float(count), from);
}

void TallyPlayManager::TPStash_GetItem(const Box<ItemEntry>& itemEntry, const TPSource& from) {
    if (itemEntry) TPStash_GetItem(itemEntry->itemEntryMap, from);
}

// Turns one reward into events according to its type. Money is taken from the status value, while
// items and pets come from the records of what was actually added. Reward types without a case are
// not reported.
void TallyPlayManager::TPStash_GetItem(const GivenReward& givenReward, const TPSource& from) {
    if (!givenReward.reward) return;
    const Reward& reward = *givenReward.reward;
    switch (reward.rewardType) {
        case Reward::REWARD_TYPE_GOLD:
            // Only gold has a buffed part. It is added in 64 bits so that two large values can't
            // overflow: 100 with a buff of 20 is reported as 120.
            return TPStash_GetCurrencyByPriceType(Price::GOLD, float(int64_t(reward.statusValue) + reward.buffedValue),
                                                  from);
        case Reward::REWARD_TYPE_HEART:
            return TPStash_GetCurrencyByPriceType(Price::HEART, float(reward.statusValue), from);
        case Reward::REWARD_TYPE_CASH:
            return TPStash_GetCurrencyByPriceType(Price::CASH, float(reward.statusValue), from);
        case Reward::REWARD_TYPE_ITEM:
            if (const auto& added = givenReward.addingUserItemResult) {
                if (added->itemId == 0) return;
                TPStash_GetItem(added->itemId, float(added->itemCnt), from);
            }
            if (givenReward.addedUserPetInfo) TPStash_GetPet(givenReward.addedUserPetInfo->petId, 1, from);
    }
}

void TallyPlayManager::TPStash_GetItem(const List<GivenReward>& givenRewards, const TPSource& from) {
    for (const GivenReward& reward : givenRewards) TPStash_GetItem(reward, from);
}

void TallyPlayManager::TPStash_GetRandomBoxReward(int32_t rewardId, const TPSource& from) {
    // The reward id is that of a goods row, not of an item. The row supplies the item and the
    // amount, and an id without a row is skipped.
    if (const Row<DBC_LBGoods> goods = DBC_LBGoods::GetData(rewardId, false))
        TPStash_GetItem(goods->ItemId, float(goods->ItemValue), from);
}

void TallyPlayManager::TPStash_GetRandomBoxReward(const List<int32_t>& rewardIds, const TPSource& from) {
    for (const int32_t rewardId : rewardIds) TPStash_GetRandomBoxReward(rewardId, from);
}

void TallyPlayManager::TPStash_UseItem(int32_t itemId, float item_quantity, const TPSource& where) {
    const Row<DBC_ItemData> item = ItemRow(itemId);
    if (const auto use = EventsOf(item).use)
        Stash(*use, GetTPGameDataName(item), item_quantity, where.entity, where.category_slug, where.slug);
}

// A unique item is a single piece, hence the quantity of 1. Call this before the item leaves the
// inventory, since its item id is found through the key.
void TallyPlayManager::TPStash_UseUniqItem(int64_t itemKey, const TPSource& where) {
    if (const auto itemId = UniqueItemId(itemKey)) TPStash_UseItem(*itemId, 1, where);
}

// Unlike a gain or a use, a dismissal carries no source. What the player receives in return is
// stashed by the caller as a separate event.
void TallyPlayManager::TPStash_DismissItem(int32_t itemId, float item_quantity) {
    const Row<DBC_ItemData> item = ItemRow(itemId);
    if (const auto dismiss = EventsOf(item).dismiss) Stash(*dismiss, GetTPGameDataName(item), item_quantity);
}

void TallyPlayManager::TPStash_DismissItem(const ItemCounts& stackitems) {
    for (const auto& [itemId, count] : stackitems) TPStash_DismissItem(itemId, float(count));
}

// Must run before the inventory drops the item, for the key is the only way to its item id here.
void TallyPlayManager::TPStash_DismissUniqItem(int64_t itemKey) {
    if (const auto itemId = UniqueItemId(itemKey)) TPStash_DismissItem(*itemId, 1);
}

void TallyPlayManager::TPStash_DismissUniqItem(const List<int64_t>& uniqueKeys) {
    for (const int64_t key : uniqueKeys) TPStash_DismissUniqItem(key);
}

void TallyPlayManager::TPStash_EquipItem(int32_t itemId, TPEquipStatus equip_status) {
    const Row<DBC_ItemData> item = ItemRow(itemId);
    // Only equipment, cosmetics and infrastructure have an `equip` event. The event also records
    // the character's level and the item's level, which for a reformed item is its reform grade.
    if (const auto equip = EventsOf(item).equip)
        Stash(*equip, GetTPGameDataName(item), equip_status, character_level(), GetTPItemLevel(itemId));
}

// Reports only what grew. New stacks count in full, while updated ones count by their difference
// from the inventory, so 3 before and 5 in the reply give a gain of 2. The inventory must not have
// been updated with the reply yet.
void TallyPlayManager::TPStash_GetItemModified(const StackChanges& modifiedInfo, const TPSource& from) {
    const CDInventory* inventory = MyInventory();
    if (!modifiedInfo || !inventory) return;
    for (const auto& [itemId, stack] : modifiedInfo->added) TPStash_GetItem(itemId, float(stack.count), from);
    for (const auto& [itemId, stack] : modifiedInfo->updated)
        if (const int64_t gained = int64_t(stack.count) - inventory->GetMyStackItemCount(itemId); gained > 0)
            TPStash_GetItem(itemId, float(gained), from);
}

void TallyPlayManager::TPStash_UseItemModified(const StackChanges& modifiedInfo, const TPSource& where) {
    for (const auto& [itemId, count] : LossesOf(modifiedInfo)) {
        // Something spent may be of a type that can't be used, such as equipment or a random box.
        // It would get no event from TPStash_UseItem, so it is reported as dismissed instead.
        if (GetTPIsUsableItemType(GetTPItemType(ItemRow(itemId))))
            TPStash_UseItem(itemId, count, where);
        else
            TPStash_DismissItem(itemId, count);
    }
}

// Reports each loss as a dismissal, even for types that have a `use` event. This suits items that
// were given up and not spent on something.
void TallyPlayManager::TPStash_DissItemModified(const StackChanges& modifiedInfo) {
    for (const auto& [itemId, count] : LossesOf(modifiedInfo)) TPStash_DismissItem(itemId, count);
}

void TallyPlayManager::TPStash_GetUniqItemModified(const Box<ModifiedInfo<int64_t, UserDressroomItem>>& dressroomItem,
                                                   const TPSource& from) {
    if (!dressroomItem) return;
    // Each new key is one piece, so the quantity is 1. The item id comes from the reply itself, so
    // unlike the dismissal of unique items this needs no inventory.
    for (const auto& [key, item] : dressroomItem->added) TPStash_GetItem(item.itemId, 1, from);
}

// Sends the amount as it is given, so callers must pass it as a positive number even for a
// payment. It doesn't check that the price type has a data row; the two ByPriceType methods do
// that before they call it.
void TallyPlayManager::StashCurrency(TPOperation operation, Price priceType, float quantity, const TPSource& source) {
    Stash(operation, GetTPGameDataName(DBC_PriceType::GetData(priceType, false)), quantity,
          GetTPCurrencyTotalQuantity(priceType), source.entity, source.category_slug, source.slug);
}

void TallyPlayManager::TPStash_GetCurrencyByPriceType(Price priceType, float currency_quantity, const TPSource& from) {
    // A gain is stashed only if a balance can be read, so nothing is reported without a user or
    // for a price type that has no total.
    if (GetTPCurrencyTotalQuantity(priceType) && DBC_PriceType::GetData(priceType, false))
        StashCurrency(TPOperation::GetCurrency, priceType, currency_quantity, from);
}

void TallyPlayManager::TPStash_UseCurrencyByPriceType(Price priceType, float currency_quantity, const TPSource& where) {
    // A payment needs only the data row. If no balance can be read, the event is stashed with an
    // empty total.
    if (DBC_PriceType::GetData(priceType, false))
        StashCurrency(TPOperation::UseCurrency, priceType, currency_quantity, where);
}

void TallyPlayManager::TPStash_GetCurrency(const UserMoney& adjustMoney, const TPSource& from) {
    for (const auto& [priceType, change] : PartsOf(adjustMoney))
        if (change > 0) TPStash_GetCurrencyByPriceType(priceType, float(change), from);
}

void TallyPlayManager::TPStash_UseCurrency(const UserMoney& adjustMoney, const TPSource& where) {
    for (const auto& [priceType, change] : PartsOf(adjustMoney))
        if (change < 0) TPStash_UseCurrencyByPriceType(priceType, -float(change), where);
}

void TallyPlayManager::TPStash_GetCurrencyByItemID(int32_t itemId, float quantity, const TPSource& from) {
    const Row<DBC_ItemData> item = ItemRow(itemId);
    if (!item) return;
    // For these three types the quantity is itself the amount of money. A MONEYITEM is different:
    // its amounts are in its own row, so it is unpacked by StashBundle, starting with an empty
    // chain.
    if (item->ItemType == Ref_ItemType::GETGOLDITEM) TPStash_GetCurrencyByPriceType(Price::GOLD, quantity, from);
    if (item->ItemType == Ref_ItemType::GETCASHITEM) TPStash_GetCurrencyByPriceType(Price::CASH, quantity, from);
    if (item->ItemType == Ref_ItemType::GETHEARTITEM) TPStash_GetCurrencyByPriceType(Price::HEART, quantity, from);
    if (item->ItemType == Ref_ItemType::MONEYITEM) StashBundle(*item, from, {});
}

// Reports the contents of a bundle and of the bundles in it. `enclosing` prevents an endless recursion.
void TallyPlayManager::StashBundle(const DBC_ItemData& bundle, const TPSource& from, std::vector<int32_t> enclosing) {
    // The chain is passed by value, so each branch knows only the bundles around it. If bundle 10
    // holds bundle 20 twice, both are reported; if 20 holds 10 again, that inner 10 is stopped
    // here.
    if (std::ranges::count(enclosing, bundle.ItemId) > 0) return;
    enclosing.push_back(bundle.ItemId);
    const std::pair<Price, int64_t> amounts[] = {
        {Price::GOLD, bundle.GetGoldValue},
        {Price::HEART, bundle.GetHeartValue},
        {Price::STARJEWEL, bundle.GetStarJewelValue},
        {Price::CASH, int64_t(bundle.GetFreeCashValue) + bundle.GetPayCashValue}};
    for (const auto& [priceType, amount] : amounts)
        if (amount > 0) TPStash_GetCurrencyByPriceType(priceType, float(amount), from);
    if (bundle.GetPetId > 0) {
        if (!DBC_PetData::GetData(bundle.GetPetId, false)) return;
        TPStash_GetPet(bundle.GetPetId, 1, from);
    }
    for (size_t i = 0; i < std::min(bundle.GetItemIdArray.size(), bundle.GetItemValueArray.size()); ++i) {
        const Row<DBC_ItemData> inner = ItemRow(bundle.GetItemIdArray[i]);
        // Inner bundles are handled here because TPStash_GetItem would reach StashBundle with an
        // empty chain. Two bundles that contain each other would then recurse without end.
        if (inner && inner->ItemType == Ref_ItemType::MONEYITEM)
            StashBundle(*inner, from, enclosing);
        else
            TPStash_GetItem(bundle.GetItemIdArray[i], float(bundle.GetItemValueArray[i]), from);
    }
}

void TallyPlayManager::TPStash_DecoModify(int32_t deltaDeco, const TPSource& source) {
    // Decoration points are reported as a currency: -30 becomes a use of 30 and 30 a gain of 30. A
    // change of 0 is no event, and without a user there is no total to report.
    if (deltaDeco == 0 || !CDUser::Mine()) return;
    Stash(deltaDeco < 0 ? TPOperation::UseCurrency : TPOperation::GetCurrency, deco_currency_slug(),
          std::abs(float(deltaDeco)), float(CDUser::Mine()->Profile->DecoPoint()), source.entity, source.category_slug,
          source.slug);
}

void TallyPlayManager::TPStash_GetPet(int32_t petId, float item_quantity, const TPSource& from) {
    if (const Row<DBC_PetData> pet = DBC_PetData::GetData(petId, false))
        Stash(TPOperation::GetPet, pet->GetPetName(), item_quantity, from.entity, from.category_slug, from.slug);
}

void TallyPlayManager::TPStash_EquipPet(const UserPetInfo& petInfo) {
    // One method covers both directions; the isEquip flag of the pet decides, so it must already
    // hold the new state.
    if (const Row<DBC_PetData> pet = DBC_PetData::GetData(petInfo.petId, false))
        Stash(TPOperation::EquipPet, pet->GetPetName(), petInfo.isEquip ? TPEquipStatus::Equip : TPEquipStatus::Unequip,
              character_level(), GetPetLevel(petInfo));
}

void TallyPlayManager::TPStash_DismissPet(const std::string& item_slug, float item_quantity) {
    // Takes the name directly, so it needs neither a data row nor the pet itself, which may
    // already be gone.
    Stash(TPOperation::DismissPet, item_slug, item_quantity);
}

void TallyPlayManager::TPStash_PlayQuest(const std::string& quest_slug, TPQuestStatus questStatus_,
                                         const std::string& quest_category_slug) {
    Stash(TPOperation::PlayQuest, quest_slug, questStatus_, quest_category_slug);
}

void TallyPlayManager::TPStash_GetBonus(const std::string& bonus_slug, const std::string& bonus_category_slug) {
    constexpr bool isAutomated = false;
    Stash(TPOperation::GetBonus, bonus_slug, isAutomated, bonus_category_slug);
}

void TallyPlayManager::TPStash_GetRandomBox(const std::string& item_slug, float item_quantity, const TPSource& from) {
    // Takes a ready slug and so bypasses the item type, for boxes that the caller knows only by
    // name.
    Stash(TPOperation::GetRandomBox, item_slug, item_quantity, from.entity, from.category_slug, from.slug);
}

void TallyPlayManager::TPStash_ChangeCustomAbility(const std::string& custom_ability_slug,
                                                   const std::string& custom_ability_category_slug,
                                                   int32_t custom_ability_to, int32_t custom_ability_from) {
    // The order differs from the parameters: Stash gets the new value before the category and the
    // old value last. Both values are int32_t, so swapping them would compile and report the
    // change backwards.
    Stash(TPOperation::ChangeCustomAbility, custom_ability_slug, custom_ability_to, custom_ability_category_slug,
          custom_ability_from);
}

void TallyPlayManager::TPStash_EquipInfrastructure(const std::string& item_slug, TPEquipStatus equip_status) {
    // Without an item id no level can be looked up, so it is sent as an empty value.
    const std::optional<int32_t> itemLevel;
    Stash(TPOperation::EquipInfrastructure, item_slug, equip_status, character_level(), itemLevel);
}

// Reports one edit of the field in three steps: items sold, then removed, then placed. A sold item
// gives its dismissal and the money, a removed or placed one its equip status and the change in
// decoration points.
void TallyPlayManager::TPStash_FieldEdit(const TPFieldEditInfo& fieldEditInfo) {
    // Dereferences the row, so each loop skips unknown items before it builds a source.
    const auto source = [](TPEntity entity, Row<DBC_ItemData> item) {
        return TPSource{entity, CategoryOf(*item), GetTPGameDataName(item)};
    };
    for (const auto& [itemId, count] : fieldEditInfo.sellItemID_CountDic) {
        const Row<DBC_ItemData> item = ItemRow(itemId);
        if (!item) continue;
        TPStash_DismissItem(itemId, float(count));
        // The amount is the count times the unit price in the item's own price type, multiplied in
        // 64 bits: 3 pieces at 200 give 600.
        TPStash_GetCurrencyByPriceType(item->SellPriceType, float(int64_t(count) * item->SellPriceValue),
                                       source(GetTPDismissItemEntity(GetTPItemType(item)), item));
    }
    for (const int32_t itemId : fieldEditInfo.remove_ItemIdList) {
        const Row<DBC_ItemData> item = ItemRow(itemId);
        if (!item) continue;
        // Food has no `equip` event, so taking it away changes only the decoration points.
        if (!item->Eatable) TPStash_EquipItem(itemId, TPEquipStatus::Unequip);
        TPStash_DecoModify(-GetTPDecoPoint(itemId), source(GetTPEquipEntity(item), item));
    }
    for (const int32_t itemId : fieldEditInfo.add_ItemIdList) {
        const Row<DBC_ItemData> item = ItemRow(itemId);
        if (!item) continue;
        // Placing food counts as using it, so the source is the use event, and for other items it
        // is the equip event. The same source is reused for the decoration points to tie both
        // events together.
        const TPSource placing = source(item->Eatable ? TPEntity::UseConsumable : GetTPEquipEntity(item), item);
        if (item->Eatable)
            TPStash_UseItem(itemId, 1, placing);
        else
            TPStash_EquipItem(itemId, TPEquipStatus::Equip);
        TPStash_DecoModify(GetTPDecoPoint(itemId), placing);
    }
}
