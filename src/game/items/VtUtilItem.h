// Item helpers: kinds, limits, and whether items fit into the inventory.
#pragma once

#include "data/store/Row.h"
#include "engine/base/Containers.h"

class CDInventoryStackItem;
struct DBC_CraftingData;
struct DBC_ItemData;
enum class Type_ItemCharSkinType : int32_t;
enum class VtDBChar_eEquip : int32_t;

namespace VtUtil {

// These tell whether an item is of a certain kind. They return false for a null item.

bool IsColorPotionItem(int32_t itemId);
bool IsRecipeItem(int32_t itemId);
bool IsRecipeItem(Row<DBC_ItemData> item);
bool IsAmpouleItem(Row<DBC_ItemData> item);
bool IsPerfumeItem(Row<DBC_ItemData> item);
bool IsTreasureItem(Row<DBC_ItemData> item);
bool IsPetItem(Row<DBC_ItemData> item);
// Whether the player has starred an item.
bool IsFavoriteItem(int32_t itemId);
bool IsPossiblePlaceInRoom(int32_t itemId);
bool IsPossiblePlaceInRoom(Row<DBC_ItemData> item);
// Whether an item is made for the body that the player's avatar has.
bool IsCanWearItem(Row<DBC_ItemData> item);
// Whether an item shows sparks or petals around its wearer.
bool IsEffectBuffItem(Row<DBC_ItemData> item);

// The maximum count in one slot.
int32_t GetItemMaxStack(Row<DBC_ItemData> item);

// The slot for a kind of clothing, or Max if no slot fits. Only accessories need accessorySlot, a number from 1 to 4.
VtDBChar_eEquip ConvertEquipPart(Type_ItemCharSkinType skinType, int32_t accessorySlot);
// A recipe's first result, or null.
Row<DBC_ItemData> GetCraftingGetItemData(Row<DBC_CraftingData> recipe);
std::string GetTitle(int32_t titleId);
// The index of the first item with the highest grade; 0 if all are null.
size_t FindMaxGradeIndex(const std::vector<Row<DBC_ItemData>>& items);
// The first object whose item has the highest grade; null if there are no objects.
template <class Objects>
typename Objects::value_type FindMaxGradeObject(const Objects& objects) {
    std::vector<Row<DBC_ItemData>> items;
    for (const auto& object : objects) items.push_back(object->ItemData());
    return items.empty() ? typename Objects::value_type() : objects[FindMaxGradeIndex(items)];
}

// Whether the player has an item of the given item's sub-group, in the inventory or placed at home.
bool IsHaveGroupItem(int32_t itemId);
// Whether `addCount` items fit into the inventory after the consumed items are removed. If they don't fit, offers the
// player a larger inventory or shows a message.
bool IsEnoghInventorySlot(int32_t itemId, int32_t addCount, const List<int32_t>& consumedIds = {},
                          const List<int32_t>& consumedCounts = {});
// The stacks that the player can reform, in the order of the inventory.
std::vector<std::shared_ptr<CDInventoryStackItem>> GetReformList();
// Whether all zones of a room are open.
bool IsOpenRoomFieldZone(int32_t fieldId);

}  // namespace VtUtil
