/*
 * Builds lookups from the item tables: a list of tradable items, chains of item grades, and groups
 * of items that share a limit. The Set methods fill them and must run before the queries can find
 * anything. A query for another grade goes from the item to its sub-group's id, then to the chain
 * under that id, then to the wanted grade. IsAddItemByTap uses none of this state and checks only
 * the row it is given.
 */
#include "data/indexes/GameDataItems.h"

#include "core/diagnostics/VtDebug.h"
#include "data/indexes/VtUtilTestData.h"
#include "generated/data/DBC_GroupItemData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_LimitShareGroup.h"
#include "generated/enums/Ref_ItemType.h"
#include "generated/enums/Type_InvenTapType.h"

using VtUtil::IsDBCShow;

// Starts with an empty list instead of null, so that callers can loop over it before the first
// load.
GameDataItems::GameDataItems() : products(std::make_shared<std::vector<Row<DBC_ItemData>>>()) {}

void GameDataItems::SetProductItemDataList() {
    std::vector<Row<DBC_ItemData>> list;
    for (Row<DBC_ItemData> item : DBC_ItemData::GetAll())
        if (item->IsTrade && IsDBCShow(item->IsShow, item->IsTestData)) list.push_back(item);
    // Replaces the list as a whole, so a copy of the old shared pointer still holds the old list
    // unchanged.
    products = std::make_shared<std::vector<Row<DBC_ItemData>>>(std::move(list));
}

bool GameDataItems::IsAddItemByTap(Ref_ItemType Tap_ItemType, Row<DBC_ItemData> ItemData) {
    if (!ItemData || !ItemData->IsTrade || !IsDBCShow(ItemData->IsShow, ItemData->IsTestData)) return false;
    const Type_InvenTapType tab = ItemData->InvenTapType;
    // USEITEM is decided by the tab alone and CLOTHITEM by the item type alone; the other two
    // kinds need both to match.
    switch (Tap_ItemType) {
        case Ref_ItemType::MATERIALITEM:
            return tab == Type_InvenTapType::MATERIALTAP && ItemData->ItemType == Ref_ItemType::MATERIALITEM;
        case Ref_ItemType::USEITEM:
            return tab == Type_InvenTapType::USETAP;
        case Ref_ItemType::PLACEITEM:
            return tab == Type_InvenTapType::PLACETAP && ItemData->ItemType == Ref_ItemType::PLACEITEM;
        case Ref_ItemType::CLOTHITEM:
            return ItemData->ItemType == Ref_ItemType::CLOTHITEM;
        default:
            return false;
    }
}

void GameDataItems::SetGroupItemData() {
    chains.clear();
    subGroups.clear();
    for (Row<DBC_GroupItemData> row : DBC_GroupItemData::GetAll()) {
        // One map holds the chains of groups and sub-groups. Example: items 100 and 200 both have
        // grade 1 in group 5, with sub-groups 5 and 6. Item 100 goes into chain 5; item 200 finds
        // grade 1 taken there and goes into chain 6.
        auto* chain = &chains[row->ItemGroupId];
        if (subGroups.contains(row->ItemId)) {
            VtDebug::LogError(eVtDebug::GameData, "GroupItemData has item {0} more than once", row->ItemId);
            continue;
        }
        // A chain has one item of each grade. If the group's chain has this grade already, uses the sub-group's chain.
        if (chain->contains(row->Grade)) chain = &chains[row->SubGroupId];
        if (!chain->emplace(row->Grade, row->ItemId).second)
            VtDebug::LogError(eVtDebug::GameData, "GroupItemData has several items of grade {0} in sub-group {1}",
                              row->Grade, row->SubGroupId);
        subGroups[row->ItemId] = row->SubGroupId;
    }
}

int32_t GameDataItems::GetNextGradeItemID(int32_t ItemGroupID, int32_t ItemGrade) const {
    const auto chain = chains.find(ItemGroupID);
    if (chain == chains.end()) return -1;
    const auto itemId = chain->second.find(ItemGrade);
    if (itemId == chain->second.end()) return 0;
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(itemId->second, false);
    // The condition reads as (no row, or a shown row): an id without a row in ItemData is returned
    // as it is, and only a hidden row gives 0.
    return !item || IsDBCShow(item->IsShow, item->IsTestData) ? itemId->second : 0;
}

int32_t GameDataItems::GetSubGroupId(Row<DBC_ItemData> itemData) const {
    if (!itemData) return 0;
    const auto subGroup = subGroups.find(itemData->ItemId);
    return subGroup == subGroups.end() ? -1 : subGroup->second;
}

int32_t GameDataItems::GetSubGroupGradeItemID(Row<DBC_ItemData> itemData, int32_t itemGrade) const {
    const int32_t subGroup = GetSubGroupId(itemData);
    // Passes on the 0 or -1 of GetSubGroupId, since only ids from 1 up are looked up.
    return subGroup < 1 ? subGroup : GetNextGradeItemID(subGroup, itemGrade);
}

void GameDataItems::SetLimitShareGroupData() {
    limits.Clear();
    for (Row<DBC_LimitShareGroup> row : DBC_LimitShareGroup::GetAll())
        if (IsDBCShow(row->IsShow, row->IsTestData)) limits[row->LsgId].push_back(row);
}

RowList<DBC_LimitShareGroup> GameDataItems::GetLimitShareDatas(int32_t LsgId) const { return limits.Find(LsgId); }

// If a group lists an item twice, the first row counts.
Row<DBC_LimitShareGroup> GameDataItems::GetLimitShareGroupData(int32_t LsgId, int32_t ItemId) const {
    if (const RowList<DBC_LimitShareGroup> group = GetLimitShareDatas(LsgId))
        for (Row<DBC_LimitShareGroup> row : *group)
            if (row->LsgItemId == ItemId) return row;
    return nullptr;
}

int32_t GameDataItems::GetLimitShareGroupCount(int32_t LsgId, int32_t ItemId) const {
    const Row<DBC_LimitShareGroup> row = GetLimitShareGroupData(LsgId, ItemId);
    return row ? row->LsgLimitCnt : 1;
}
