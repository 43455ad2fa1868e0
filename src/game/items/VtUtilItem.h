// What items are, how many of them a player can have, and whether they fit.
#pragma once

#include "data/Row.h"
#include "engine/base/Containers.h"

class CDInventoryStackItem;
struct DBC_CraftingData;
struct DBC_ItemData;
enum class Type_ItemCharSkinType : int32_t;
enum class VtDBChar_eEquip : int32_t;

namespace VtUtil {

// ---- Kinds of items. Each is false without an item.

bool IsColorPotionItem(int32_t itemId);
bool IsRecipeItem(int32_t itemId);
bool IsRecipeItem(Row<DBC_ItemData> item);
bool IsAmpouleItem(Row<DBC_ItemData> item);
bool IsPerfumeItem(Row<DBC_ItemData> item);
bool IsTreasureItem(Row<DBC_ItemData> item);
bool IsPetItem(Row<DBC_ItemData> item);
bool IsPossiblePlaceInRoom(int32_t itemId);
bool IsPossiblePlaceInRoom(Row<DBC_ItemData> item);
// Made for the body that the player's avatar has.
bool IsCanWearItem(Row<DBC_ItemData> item);
// Shows sparks or petals around who wears it.
bool IsEffectBuffItem(Row<DBC_ItemData> item);

// ---- Counts

// How many lie in one slot.
int32_t GetItemMaxStack(Row<DBC_ItemData> item);
// The count that holds for a level: each holds from its own level on.
int32_t GetItemLimitCount(int32_t userLevel, const List<int32_t>& limitLevels, const List<int32_t>& limitCounts);
// How many a request asks for while an event lowers or raises that.
int32_t CheckRequestItemValue(int32_t count);

// ---- What belongs together

// Where a piece of clothing is worn; accessories say in which of their four places. Max for nowhere.
VtDBChar_eEquip ConvertEquipPart(Type_ItemCharSkinType skinType, int32_t accessorySlot);
// The first thing that a recipe makes; or none.
Row<DBC_ItemData> GetCraftingGetItemData(Row<DBC_CraftingData> recipe);
std::string GetTitle(int32_t titleId);
// Which of some items has the highest grade, the first of several; 0 when all are missing.
size_t FindMaxGradeIndex(const std::vector<Row<DBC_ItemData>>& items);
// The same of objects that know their item: null for none.
template <class Objects>
typename Objects::value_type FindMaxGradeObject(const Objects& objects) {
    std::vector<Row<DBC_ItemData>> items;
    for (const auto& object : objects) items.push_back(object->ItemData());
    return items.empty() ? typename Objects::value_type() : objects[FindMaxGradeIndex(items)];
}

// ---- The player's things

// Whether the player has an item of the same sub-group, in the inventory or placed at home.
bool IsHaveGroupItem(int32_t itemId);
// Whether items fit once others are consumed. If not, the player is offered more room, or told that there is none.
bool IsEnoghInventorySlot(int32_t itemId, int32_t addCount, const List<int32_t>& consumedIds = {},
                          const List<int32_t>& consumedCounts = {});
// The stacks that the player can reform, in the order of the inventory.
std::vector<std::shared_ptr<CDInventoryStackItem>> GetReformList();
// Whether all zones of a room are open.
bool IsOpenRoomFieldZone(int32_t fieldId);

}  // namespace VtUtil
