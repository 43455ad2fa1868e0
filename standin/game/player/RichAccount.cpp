/*
 * Turns an account that already exists into a well-stocked one. MakeRich sets the level and
 * balances, enlarges and fills the bag and the dress room from the item tables, raises one
 * friendship and places extra objects at home. The player's info, with its gameData and profile,
 * and the fields must exist before the call. All changes are made to the state in memory, and
 * saving is left to the caller.
 */
#include "standin/game/player/RichAccount.h"

#include "core/collections/VtKeyGenerator.h"
#include "generated/data/DBC_DressroomExpandData.h"
#include "generated/data/DBC_InventoryExpandData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_LevelTable.h"
#include "generated/enums/Ref_CharData.h"
#include "generated/enums/Ref_ItemType.h"
#include "generated/net/field.h"
#include "generated/net/items.h"
#include "generated/net/player.h"
#include "standin/game/player/PlayerState.h"
#include "standin/game/Rules.h"

namespace {

constexpr int32_t level = 30;
constexpr int32_t bagSize = 7, dressRoomSize = 3;  // ids in DBC_InventoryExpandData and DBC_DressroomExpandData
constexpr size_t freeSlots = 20;                   // in the bag, and as many in the dress room
constexpr int32_t materialsEach = 50, usablesEach = 5;
constexpr long clothesOfAKind = 27;              // maximum per SkinType, to leave space for the other types
constexpr int32_t mira = 3, miraAffection = 60;  // enough affection to invite Mira to a meal

// Furniture, flowers, food and wallpaper in the bag, to be placed at home.
constexpr std::pair<int32_t, int32_t> spareThings[] = {
    {2100, 4}, {4002, 1}, {4003, 4}, {4005, 2}, {4006, 1}, {4010, 1}, {4101, 20}, {4105, 6},
    {4401, 3}, {4406, 2}, {4202, 1}, {4212, 1}, {4221, 2}, {4627, 1}, {4302, 1},  {4007, 2}};

// Additional objects, on tiles that are free in a new player's home.
constexpr struct {
    int32_t zoneId, itemId, x, y;
    int32_t onItemId = 0;  // the item that the object stands on, if any
} furnishing[] = {
    {1, 4102, 22, 16},     {1, 4103, 25, 23},     {1, 4106, 24, 27}, {1, 4107, 18, 27},
    {1, 4108, 27, 22},  // zone 1 is the yard
    {1, 4101, 25, 20},     {1, 4101, 25, 21},     {1, 4101, 25, 22}, {1, 4123, 18, 21},
    {1, 4321, 23, 19},     {1, 4571, 23, 23},     {2, 4511, 16, 36}, {2, 4124, 25, 34},
    {2, 4604, 1, 1, 4002}, {2, 4628, 0, 0, 4601},  // zone 2 is the inside of the cottage
};

void FillWallet(UserInfo& info) {
    UserGameData& data = *info.gameData;
    // The level is stored in two records, which have to agree.
    data.level = info.profile->level = level;
    // Without a row for this level, the old experience stays.
    if (const Row<DBC_LevelTable> row = DBC_LevelTable::GetData(level, false)) data.exp = row->UserExp;
    data.gold = 1'000'000;
    data.heart = 5'000;
    data.cashFree = 2'000;
    data.cashPay = 1'000;
    data.starJewel = data.mPoint = data.dBadge = 500;
}

void AddStack(UserInfo& info, const DBC_ItemData& item, int32_t count) {
    // With 100 slots, this stops at 80 stacks. The test comes before the lookup, so from then on
    // even stacks that are already in the bag stay as they are.
    if (info.stackItemInventory.size() + freeSlots >= size_t(info.currentSlotCountOfStackItemInventory)) return;
    UserStackItem& stack = info.stackItemInventory[item.ItemId];
    stack.itemId = item.ItemId;
    stack.grade = item.Grade;
    // Adds to what is there: 4 pieces from spareThings and 5 from the table loop in StockBag would
    // make 9.
    stack.count += count;
}

void AddClothes(UserInfo& info, const DBC_ItemData& item) {
    if (info.dressroomItems.size() + freeSlots >= size_t(info.currentSlotCountOfDressroom)) return;
    if (!item.ReqBodyTypeArray.Contains(Ref_CharData(info.profile->characterId))) return;
    const auto isAlike = [&](const auto& entry) {
        // Clothes that the table doesn't know count towards no type.
        const Row<DBC_ItemData> other = DBC_ItemData::GetData(entry.second.itemId, false);
        return other && other->SkinType == item.SkinType;
    };
    if (std::ranges::count_if(info.dressroomItems, isAlike) >= clothesOfAKind) return;
    UserDressroomItem clothes;
    clothes.id = VtKeyGenerator::Instance().NewKey();
    clothes.itemId = item.ItemId;
    info.dressroomItems.Set(clothes.id, clothes);
}

void StockBag(UserInfo& info) {
    // The slot counts must be set before anything is added, because AddStack and AddClothes
    // measure against them. If a row is missing, the old size stays and limits the stock.
    if (const Row<DBC_InventoryExpandData> size = DBC_InventoryExpandData::GetData(bagSize, false)) {
        info.gameData->inventoryId = bagSize;
        info.currentSlotCountOfStackItemInventory = size->MaxCnt;
    }
    if (const Row<DBC_DressroomExpandData> size = DBC_DressroomExpandData::GetData(dressRoomSize, false)) {
        info.gameData->dressroomId = dressRoomSize;
        info.currentSlotCountOfDressroom = size->MaxCnt;
    }
    // The listed things go first, because the loop over the whole table may use up the slots. They
    // are added even if IsShow is false.
    for (const auto& [itemId, count] : spareThings)
        if (const Row<DBC_ItemData> item = DBC_ItemData::GetData(itemId, true)) AddStack(info, *item, count);
    for (const Row<DBC_ItemData> item : DBC_ItemData::GetAll()) {
        if (!item->IsShow) continue;
        if (item->ItemType == Ref_ItemType::MATERIALITEM) AddStack(info, *item, materialsEach);
        if (item->ItemType == Ref_ItemType::USEITEM) AddStack(info, *item, usablesEach);
        if (item->ItemType == Ref_ItemType::CLOTHITEM) AddClothes(info, *item);
    }
}

void Befriend(UserInfo& info) {
    UserGFInfo& feeling = info.npcGoodFeelExps[mira];
    feeling.npcId = mira;
    // Replaces the earlier value, so a higher affection would drop to 60.
    feeling.gfExp = miraAffection;
    feeling.haveGotten = true;
}

void Furnish(UserFieldData& home) {
    for (const auto& [zoneId, itemId, x, y, onItemId] : furnishing) {
        // The table names a zone by its zoneId, but an object refers to the zoneSeq of the
        // player's own zone. Objects for a zone that the home lacks are left out.
        const auto zone = std::ranges::find(home.zones, zoneId, &UserZone::zoneId);
        if (zone == home.zones.end()) continue;
        UserFieldObject object;
        object.id = VtKeyGenerator::Instance().NewKey();
        object.zoneSeq = zone->zoneSeq;
        object.itemId = itemId;
        object.posX = x;
        object.posY = y;
        if (onItemId != 0) {
            // Takes the first object with this item id. For example, item 4604 gets the id of the
            // first 4002 as its parentId, and is left out if the home has none. Objects added
            // earlier in this loop are found too, so a parent must precede its child in
            // `furnishing`.
            const auto parent = std::ranges::find(home.velmoraFieldObjects, onItemId, &UserFieldObject::itemId);
            if (parent == home.velmoraFieldObjects.end()) continue;
            object.parentId = parent->id;
        }
        home.velmoraFieldObjects.push_back(object);
    }
}

}  // namespace

// Call this once per account: a second call would set the same balances but place the furniture
// again.
void MakeRich(RequestContext& context) {
    FillWallet(*context.player.info);
    StockBag(*context.player.info);
    Befriend(*context.player.info);
    Furnish(*context.player.fields);
}
