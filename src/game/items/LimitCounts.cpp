/*
 * Counts how much of an item's limit is used in stacks, on one field or in the rooms of a home.
 * CountRelated decides for all of them what counts towards the limit, and its callers pass in how
 * to count one item id and one group id.
 */
#include "game/items/LimitCounts.h"

#include "data/indexes/VtNetGameData.h"
#include "game/edit/CDRoomInfo.h"
#include "game/field/model/CDField.h"
#include "game/player/CDHome.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_LimitShareGroup.h"

template <class CountItem, class CountGroup>
static int64_t CountRelated(int32_t itemId, const DBC_ItemData& item, CountItem countItem, CountGroup countGroup) {
    // The item group takes precedence; the share group matters only for an item without a group,
    // and the item alone is counted if it has neither.
    if (item.ItemGroupId != 0) return int64_t(countGroup(item.ItemGroupId));
    const RowList<DBC_LimitShareGroup> members =
        item.LimitShareGroupId != 0 ? VtNetGameData::Get().GetLimitShareDatas(item.LimitShareGroupId) : nullptr;
    if (!members) return int64_t(countItem(itemId));
    int64_t sum = 0;
    for (const Row<DBC_LimitShareGroup> member : *members)
        sum += int64_t(countItem(member->LsgItemId)) * member->LsgLimitCnt;
    return sum;
}

int64_t CountStacked(const CDInventory::StackList& stacks, int32_t itemId, const DBC_ItemData& item) {
    const auto countGroup = [&](int32_t groupId) {
        int64_t sum = 0;
        for (const CDInventory::Stack& stack : stacks.OfGroup(groupId)) sum += stack->Item_Count();
        return sum;
    };
    return CountRelated(itemId, item, [&](int32_t id) { return stacks.CountOf(id); }, countGroup);
}

int64_t CountPlaced(const CDField& field, int32_t itemId, const DBC_ItemData& item) {
    return CountRelated(
        itemId, item, [&](int32_t id) { return field.ObjectsOfItem(id).size(); },
        [&](int32_t groupId) { return field.ObjectsOfGroup(groupId).size(); });
}

int64_t CountInRooms(const CDHome& home, int32_t itemId, const DBC_ItemData& item, int32_t exceptKey) {
    int64_t count = 0;
    for (const auto& [key, room] : home.RoomDic) {
        if (key == exceptKey) continue;
        // The room that the player is in is counted from the objects on the field instead of its
        // Furniture. The continue keeps it from being counted a second time.
        if (home.isInRoom() && home.CurrentFieldUniqueKey() == key) {
            count += CountPlaced(*home.CurrentField(), itemId, item);
            continue;
        }
        const auto countWhere = [&](auto isCounted) {
            return std::ranges::count_if(room->Furniture, [&](const auto& thing) { return isCounted(thing.second); });
        };
        // Furniture holds only item ids, so the group needs a table lookup for each piece. An id
        // without a row belongs to no group.
        const auto isOfGroup = [](int32_t id, int32_t groupId) {
            const Row<DBC_ItemData> row = DBC_ItemData::GetData(id, false);
            return row && row->ItemGroupId == groupId;
        };
        count += CountRelated(
            itemId, item, [&](int32_t id) { return countWhere([=](int32_t other) { return other == id; }); },
            [&](int32_t groupId) { return countWhere([=](int32_t id) { return isOfGroup(id, groupId); }); });
    }
    return count;
}
