// Indexes that tell which items can be traded, which are grades of the same item, and which share a limit.
#pragma once

#include "data/store/RowList.h"

struct DBC_ItemData;
struct DBC_LimitShareGroup;
enum class Ref_ItemType : int32_t;

class GameDataItems {
public:
    // The items that players may trade.
    const RowList<DBC_ItemData>& ProductItemDataList() const { return products; }
    // Whether an item can be traded and belongs to a tab of the inventory.
    static bool IsAddItemByTap(Ref_ItemType Tap_ItemType, Row<DBC_ItemData> ItemData);

    // The id of the item that has this grade in a group or sub-group. 0 if the item is missing or hidden, -1 if the
    // group is unknown.
    int32_t GetNextGradeItemID(int32_t ItemGroupID, int32_t ItemGrade) const;
    // The id of the sub-group with the other grades of an item. 0 if itemData is null, -1 if the item has no group.
    int32_t GetSubGroupId(Row<DBC_ItemData> itemData) const;
    int32_t GetSubGroupGradeItemID(Row<DBC_ItemData> itemData, int32_t itemGrade) const;

    // Items of one group share a limit: the player may own only so many of them in total. Null for an unknown group.
    RowList<DBC_LimitShareGroup> GetLimitShareDatas(int32_t LsgId) const;
    Row<DBC_LimitShareGroup> GetLimitShareGroupData(int32_t LsgId, int32_t ItemId) const;
    // How much one copy of the item counts towards the group's limit. 1 if the item isn't in the group.
    int32_t GetLimitShareGroupCount(int32_t LsgId, int32_t ItemId) const;

protected:
    GameDataItems();
    void SetProductItemDataList();
    void SetGroupItemData();
    void SetLimitShareGroupData();

private:
    RowList<DBC_ItemData> products;
    std::unordered_map<int32_t, std::unordered_map<int32_t, int32_t>> chains;  // item ids by group, then by grade
    std::unordered_map<int32_t, int32_t> subGroups;
    RowGroups<int32_t, DBC_LimitShareGroup> limits;
};
