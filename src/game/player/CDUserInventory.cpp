// Counts how many of an item the player has. Tells how many more are allowed, and whether they fit into the bag.
#include "data/indexes/VtNetGameData.h"
#include "data/rules/ItemLimit.h"
#include "engine/base/Format.h"
#include "game/edit/CDSkinItem.h"
#include "game/field/model/CDField.h"
#include "game/field/model/CDZone.h"
#include "game/hud/CDLevelInfo.h"
#include "game/items/CDInventory.h"
#include "game/items/LimitCounts.h"
#include "game/items/VtUtilItem.h"
#include "game/player/CDHome.h"
#include "game/player/CDUser.h"
#include "game/player/Saturate.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Ref_ItemType.h"

namespace {

// Returns an item's row, or null. A reformed item shares the row of its base item.
Row<DBC_ItemData> FindItem(int32_t itemId) { return DBC_ItemData::GetData(itemId, false); }

// Counts zones, not surfaces: a zone with the item on both floor and wall counts once. A missing
// skin never matches.
int64_t CountZonesWithSkin(const CDField& field, int32_t itemId) {
    const auto isItem = [itemId](const CDField::Skin& skin) { return skin && skin->Item_ID == itemId; };
    return std::ranges::count_if(field.ZoneDic, [&](const auto& entry) {
        return isItem(entry.second->Skin_Floor) || isItem(entry.second->Skin_Wall);
    });
}

// A cloth passes if it has no colours set, or exactly the item's default pair. For an item with
// colours 3 and 5, (0, 0) and (3, 5) pass, but (3, 0) does not.
bool HasOwnColors(const CDInventoryUniqItem& cloth, const DBC_ItemData& item) {
    const std::pair colors(cloth.SkinColorIdA(), cloth.SkinColorIdB());
    return colors == std::pair(0, 0) || colors == std::pair(item.SkinColorAId, item.SkinColorBId);
}

// How many slots the player needs for `count` units of an item. Each slot holds one stack.
int64_t CountSlots(int32_t itemId, int64_t count) {
    // The minimum of 1 prevents a division by zero when the item has no usable stack size.
    const int64_t stackSize = std::max(VtUtil::GetItemMaxStack(FindItem(itemId)), 1);
    // Rounds up to whole stacks. With stacks of 10, 25 units need 34 / 10 = 3 slots, 20 need 2 and
    // 0 need none. A negative count is treated as 0.
    return (std::max<int64_t>(count, 0) + stackSize - 1) / stackSize;
}

// Compares the slots before and after, so space left in a started stack is used first. With stacks
// of 10 and 25 held, adding 4 needs no new slot, but adding 8 makes 33 and needs one.
int64_t CountNewSlots(const CDInventory& inventory, int32_t itemId, int64_t addCount) {
    const int64_t held = inventory.GetMyStackItemCount(itemId);
    return CountSlots(itemId, held + std::max<int64_t>(addCount, 0)) - CountSlots(itemId, held);
}

// A slot is freed only when a whole stack disappears. With stacks of 10 and 25 held, using 4 frees
// nothing, and using 5 frees one. Using more than is held can't free more slots than the item
// fills, since CountSlots treats a negative rest as 0.
int64_t CountFreedSlots(const CDInventory& inventory, int32_t itemId, int64_t consumed) {
    const int64_t held = inventory.GetMyStackItemCount(itemId);
    return CountSlots(itemId, held) - CountSlots(itemId, held - std::max<int64_t>(consumed, 0));
}

// A divisor of 0 gives 0, so a material or product with no amount makes the recipe impossible
// rather than unlimited.
int32_t DivideOrZero(int64_t value, int32_t divisor) { return divisor != 0 ? SaturateToInt32(value / divisor) : 0; }

// How many times a recipe can be made with the player's materials.
int32_t CountByMaterials(const CDUser& user, const List<int32_t>& itemIds, const List<int32_t>& values) {
    // An empty recipe must stop here, or the starting value INT32_MAX would be returned. Surplus
    // values are ignored, but missing ones make the recipe impossible.
    if (itemIds.empty() || values.size() < itemIds.size()) return 0;
    int32_t times = INT32_MAX;
    // The scarcest material decides. With 10 and 9 held and 2 and 4 needed, the results are 5 and
    // 2, so the recipe can be made twice. Materials placed in the home don't count, nor do cloths
    // in changed colours.
    for (size_t i = 0; i < itemIds.size(); ++i)
        times = std::min(times, DivideOrZero(user.GetItemCurrentCount(itemIds[i], true, true), values[i]));
    return times;
}

}  // namespace

// Adds up the bag, the cloths and, unless onlyInventory is set, what is used in the home. The sum
// is 64-bit and is only cut to the int32_t range at the end, so large holdings can't wrap around.
int32_t CDUser::GetItemCurrentCount(int32_t itemId, bool onlyInventory, bool isCheckColor, bool isAddEquipItem) const {
    const Row<DBC_ItemData> item = FindItem(itemId);
    if (!item) return 0;
    int64_t count =
        CountStacked(Inventory->StackItemList, itemId, *item) + GetUniqItemCount(item, isCheckColor, isAddEquipItem);
    // Only these two item types are looked for outside the bag. For other types the result is the
    // same with or without onlyInventory.
    if (!onlyInventory && (item->ItemType == Ref_ItemType::PLACEITEM || item->ItemType == Ref_ItemType::CLOTHITEM)) {
        count += CountInRooms(*Home, itemId, *item);
        // Shared fields are left out. A skin on a zone is treated like a worn cloth, so it counts
        // only with isAddEquipItem.
        for (const auto& [key, field] : Home->FieldDic())
            if (!field->IsShared())
                count += CountPlaced(*field, itemId, *item) + (isAddEquipItem ? CountZonesWithSkin(*field, itemId) : 0);
    }
    return SaturateToInt32(count);
}

int32_t CDUser::GetUniqItemCount(Row<DBC_ItemData> item, bool isCheckColor, bool isAddEquipItem) const {
    if (!item) return 0;
    int32_t count = 0;
    // The search uses the id of the row. For a reformed item this is the id of the base item,
    // because they share the row.
    for (const CDInventory::Unique& cloth : Inventory->UniqueItemList.OfItem(item->ItemId))
        if ((!isCheckColor || HasOwnColors(*cloth, *item)) && (isAddEquipItem || !cloth->IsEquipItem()))
            count += cloth->Item_Count();
    return count;
}

int32_t CDUser::GetUniqItemCount(int32_t itemId, bool isCheckColor, bool isAddEquipItem) const {
    return GetUniqItemCount(FindItem(itemId), isCheckColor, isAddEquipItem);
}

// Asks what can be used up now: stacks in the bag, and cloths that are not being worn. Placed
// items don't help. The sum is made in 64 bits to avoid an overflow.
bool CDUser::IsEnoughItem(int32_t itemId, int32_t count, bool isCheckColor) const {
    return int64_t(Inventory->GetMyStackItemCount(itemId)) + GetUniqItemCount(itemId, isCheckColor, false) >= count;
}

int32_t CDUser::GetItemLimitCount(const List<int32_t>& limitLevels, const List<int32_t>& limitCounts) const {
    return VtUtil::GetItemLimitCount(LevelInfo->UserLevel(), limitLevels, limitCounts);
}

// An unknown item is refused, and an item without a limit is accepted. For the rest, everything
// the player has counts against the limit, including worn and placed items in any colour.
bool CDUser::IsEnoughLimitCount(int32_t itemId, int32_t addCount) const {
    const Row<DBC_ItemData> item = FindItem(itemId);
    if (!item) return false;
    if (!item->IsLimit) return true;
    const int64_t room = int64_t(GetItemLimitCount(item->LimitCntLevelArray, item->LimitCntArray)) -
                         GetItemCurrentCount(itemId, false, false, true);
    // An addCount of 0 asks whether there is room for anything more. Without this case, a player
    // exactly at the limit would pass, since 0 >= 0.
    if (addCount == 0) return room > 0;
    // Each added unit weighs as much as its share group says. With a limit of 10, 4 held and a
    // weight of 2, the room is 6, so 3 units fit and 4 do not.
    return room >= int64_t(addCount) * VtNetGameData::Get().GetLimitShareGroupCount(item->LimitShareGroupId, itemId);
}

std::string CDUser::GetItemCountTextApplyColor(int32_t itemId, int32_t maxCountValue, std::string_view enoughColor,
                                               std::string_view enoughColorEvent,
                                               std::string_view notEnoughColorCurrent,
                                               std::string_view notEnoughColorRequire, bool onlyInventory,
                                               bool isCheckColor, bool isEvent) const {
    // The number shown can include placed items when onlyInventory is false. The colour comes from
    // IsEnoughItem, which looks only at the bag and unworn cloths, so the two don't always rest on
    // the same count.
    const int32_t held = GetItemCurrentCount(itemId, onlyInventory, isCheckColor);
    if (IsEnoughItem(itemId, maxCountValue, isCheckColor))
        return Format("{0}{1}/{2}[-]", std::string(isEvent ? enoughColorEvent : enoughColor), held, maxCountValue);
    // Each [-] ends a colour, so the colour arguments must be opening tags. Here the held count
    // has one colour, and the slash and required count have another.
    return Format("{0}{1}[-]{2}/{3}[-]", std::string(notEnoughColorCurrent), held, std::string(notEnoughColorRequire),
                  maxCountValue);
}

std::string CDUser::GetItemCountText(Row<DBC_ItemData> item, int32_t addCount) const {
    if (!item) return {};
    // addCount is included so that the text can show the count after a purchase. With 3 held, 2
    // added and a limit of 10 the text is 5/10; without a limit it is just 5.
    const std::string held = std::to_string(int64_t(GetItemCurrentCount(item->ItemId, false, false, true)) + addCount);
    if (!item->IsLimit) return held;
    return held + '/' + std::to_string(GetItemLimitCount(item->LimitCntLevelArray, item->LimitCntArray));
}

int32_t CDUser::GetMakePossibleCount(const List<int32_t>& getItemIds, const List<int32_t>& getItemValues,
                                     const List<int32_t>& reqItemIds, const List<int32_t>& reqItemValues) const {
    // A list that is none differs from an empty one: none gives 0, while an empty product list
    // goes on to the next line and is bound only by the materials.
    if (getItemIds.IsNone() || getItemValues.IsNone() || getItemValues.size() < getItemIds.size()) return 0;
    if (getItemIds.empty()) return CountByMaterials(*this, reqItemIds, reqItemValues);
    // A product with a negative id has no item limit. How many can be made depends only on the materials.
    return GetMakePossibleCount(std::max(getItemIds[0], 0), getItemValues, reqItemIds, reqItemValues);
}

// Works out how often the materials suffice, then lowers this to what the limit of the product
// still allows. Only the first entry of getItemValues is used, as the amount made each time.
int32_t CDUser::GetMakePossibleCount(int32_t getItemId, const List<int32_t>& getItemValues,
                                     const List<int32_t>& reqItemIds, const List<int32_t>& reqItemValues) const {
    if (getItemId < 0 || getItemValues.empty()) return 0;
    const int32_t times = CountByMaterials(*this, reqItemIds, reqItemValues);
    const Row<DBC_ItemData> product = FindItem(getItemId);
    if (!product || !product->IsLimit) return times;
    const int64_t limit = GetItemLimitCount(product->LimitCntLevelArray, product->LimitCntArray);
    const int64_t room = limit - GetItemCurrentCount(getItemId, false, true);
    // With a limit of 10, 4 held and 4 made each time, 6 / 4 leaves one time. A player already
    // over the limit has negative room, which the outer max turns into 0.
    return std::max(0, std::min(times, DivideOrZero(room, getItemValues[0])));
}

// Builds the list for one tab: one entry for each stacked item, then each cloth separately, sorted
// by SortIndex.
std::vector<std::shared_ptr<CDInventoryItem>> CDUser::GetInventoryItemByItemType(Ref_ItemType itemType) const {
    std::vector<std::shared_ptr<CDInventoryItem>> items;
    std::unordered_set<int32_t> listed;
    for (const CDInventory::Stack& stack : Inventory->StackItemList) {
        if (stack->Item_ID > ReformGradeStep || !VtNetGameData::IsAddItemByTap(itemType, stack->ItemData())) continue;
        // An item can fill several stacks. The first one adds an entry with the total of all
        // stacks, and the others are skipped.
        if (!listed.insert(stack->Item_ID).second) continue;
        // The entry is a new object, so setting the total does not change the real stack. The
        // cloths added below are the inventory's own objects, and a change to one of them reaches
        // the inventory.
        const auto merged = items.emplace_back(std::make_shared<CDInventoryItem>());
        merged->Item_ID = stack->Item_ID;
        merged->SetItem_Count(Inventory->GetMyStackItemCount(stack->Item_ID));
    }
    for (const CDInventory::Unique& cloth : Inventory->UniqueItemList)
        if (VtNetGameData::IsAddItemByTap(itemType, cloth->ItemData())) items.push_back(cloth);
    // The sort is stable, so items with the same SortIndex keep their order, with stacks before
    // cloths.
    std::ranges::stable_sort(items, {}, [](const auto& item) { return item->ItemData()->SortIndex; });
    return items;
}

// The range test relies on the order of the enum: a type added between GETGOLDITEM and GETGFITEM
// would be included. GETSTARJEWEL lies outside the range and is tested by itself.
bool CDUser::IsItemTypeGET(Ref_ItemType itemType) {
    return (itemType >= Ref_ItemType::GETGOLDITEM && itemType <= Ref_ItemType::GETGFITEM) ||
           itemType == Ref_ItemType::GETSTARJEWEL;
}

bool CDUser::IsEnoughInventorySlotCount(int32_t itemId, int32_t addCount, const List<int32_t>& reqItemIds,
                                        const List<int32_t>& reqItemValues) const {
    const Row<DBC_ItemData> item = FindItem(itemId);
    if (!item) return false;
    // These items take up no slot, so a full bag doesn't matter.
    if (!item->UseSlot || IsItemTypeGET(item->ItemType)) return true;
    const int32_t need = SaturateToInt32(CountNewSlots(*Inventory, itemId, addCount));
    // Goes from the cheapest test to the dearest. The materials are looked at only if the free
    // slots are not enough, because using them up may empty some slots.
    return need == 0 || Inventory->RemainInventorySlotCount >= need ||
           IsEnoughInventorySlotCount(item->ItemType, need, reqItemIds, reqItemValues);
}

bool CDUser::IsEnoughInventorySlotCount(Ref_ItemType itemType, int32_t needSlotCount, const List<int32_t>& reqItemIds,
                                        const List<int32_t>& reqItemValues) const {
    if (reqItemIds.IsNone() || reqItemValues.IsNone()) return false;
    const bool isCloth = itemType == Ref_ItemType::CLOTHITEM;
    // A material listed twice has to be summed first. With stacks of 10 and 20 held, two uses of 5
    // would each free nothing, but together they free one slot.
    Dict<int32_t, int64_t> consumed;
    for (size_t i = 0; i < std::min(reqItemIds.size(), reqItemValues.size()); ++i)
        consumed[reqItemIds[i]] += reqItemValues[i];

    // Cloths have their own slots, apart from the rest of the bag. Only materials of the same kind
    // as the product can therefore make room for it, and the loop skips the others.
    int64_t free = isCloth ? Inventory->MaxUniqueSlotCount() - Inventory->CurrentUniqueSlotCount()
                           : Inventory->InventorySlotCount() - Inventory->CurrentInventorySlotCount();
    for (const auto& [itemId, count] : consumed) {
        const Row<DBC_ItemData> item = FindItem(itemId);
        if (!item || (item->ItemType == Ref_ItemType::CLOTHITEM) != isCloth) continue;
        // Each cloth fills a slot of its own, so every one used frees one. Stacked items free a
        // slot only when a stack runs out.
        free += isCloth ? count : CountFreedSlots(*Inventory, itemId, count);
    }
    return free > 0 && free >= needSlotCount;
}

// Returns a set of flags, and 0 means that everything fits. Several flags can be set at once, so
// test them with a mask rather than by equality.
int32_t CDUser::IsEnoughItemSlotCount(const List<int32_t>& itemIds, const List<int32_t>& itemStacks,
                                      int32_t& needStackItemSlotCount, int32_t& needUniqueItemSlotCount) const {
    // This return comes before the two output counts are written, so callers must not read them
    // after ArrayMissmatch unless they set them beforehand.
    if (itemIds.size() != itemStacks.size()) return ArrayMissmatch;
    int32_t result = 0;
    // Stays empty if the list has no cloth that needs a slot. A player with too many cloths is
    // then not told about it when the list holds only stacked items.
    std::optional<int64_t> needUnique;
    Dict<int32_t, int64_t> stacked;  // each item's total count, since itemIds may repeat an id
    for (size_t i = 0; i < itemIds.size(); ++i) {
        const Row<DBC_ItemData> item = FindItem(itemIds[i]);
        // An unknown item sets its flag but doesn't end the loop, so the slot counts still cover
        // the remaining items.
        if (!item)
            result |= ItemDataIsNull;
        else if (item->UseSlot && item->IsUnique)
            needUnique = needUnique.value_or(0) + itemStacks[i];
        else if (item->UseSlot)
            stacked[itemIds[i]] += itemStacks[i];
    }
    int64_t needStack = 0;
    // Slots are counted from each item's total. With stacks of 10 and nothing held, two entries of
    // 5 need one slot, not two.
    for (const auto& [itemId, count] : stacked) needStack += CountNewSlots(*Inventory, itemId, count);
    needStackItemSlotCount = SaturateToInt32(needStack);
    needUniqueItemSlotCount = SaturateToInt32(needUnique.value_or(0));

    const VtNetGameData& data = VtNetGameData::Get();
    if (Inventory->RemainInventorySlotCount < needStack) {
        result |= StackItemOver;
        // This flag is set only together with StackItemOver, so it tells that a lack of space can
        // be solved by an expansion.
        if (data.IsNextInventoryExpandData(Inventory->InventorySlotExpandID())) result |= IsCanInventoryExpand;
    }
    if (needUnique && Inventory->RemainUniqueSlotCount < *needUnique) {
        result |= UniqueItemOver;
        if (data.IsNextDressRoomExpandData(Inventory->DressRoomExpandDataID())) result |= IsCanDressroomExpand;
    }
    return result;
}

int32_t CDUser::IsEnoughItemSlotCount(const List<int32_t>& itemIds, const List<int32_t>& itemStacks) const {
    int32_t needStack = 0, needUnique = 0;
    return IsEnoughItemSlotCount(itemIds, itemStacks, needStack, needUnique);
}
