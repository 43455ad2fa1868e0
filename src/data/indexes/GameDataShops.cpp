/*
 * Sorts the rows of the shop tables into lists for each shop, which the getters then hand out.
 * SetShopItemData does all the loading in one pass over ShopGoods, choosing the list by ShopType,
 * and then has the season shop and the guild shop build their item sets. Both of these use the
 * same template, Sets, which keeps the visible sets by type and the items by set id. Until the
 * load has run, the getters find only empty lists or nothing.
 */
#include "data/indexes/GameDataShops.h"

#include "core/diagnostics/VtDebug.h"
#include "core/Hooks.h"
#include "core/state/VtNetworkState.h"
#include "data/indexes/VtUtilTestData.h"
#include "generated/data/DBC_FarmData.h"
#include "generated/data/DBC_FieldList.h"
#include "generated/data/DBC_GuildShopSetInfo.h"
#include "generated/data/DBC_GuildShopSetItem.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_SeasonShopSetInfo.h"
#include "generated/data/DBC_SeasonShopSetItem.h"
#include "generated/data/DBC_ShopGoods.h"
#include "generated/data/DBC_ShopSetInfo.h"
#include "generated/enums/Type_SetItemType.h"
#include "generated/enums/Type_ShopType.h"

using VtUtil::IsDBCShow;

namespace {

constexpr int32_t USER_LEVEL_CONDITION = 1;  // the id of the OpenData row that requires a player level

// The item that a row of the table ShopGoods sells. Null if the item is hidden.
Row<DBC_ItemData> ItemOf(Row<DBC_ShopGoods> goods) {
    // Also null if the item has no row, so callers need just one check.
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(goods->ItemId, true);
    return item && IsDBCShow(item->IsShow, item->IsTestData) ? item : nullptr;
}

// The player level that a row's conditions ask for; 0 if they don't ask for one.
template <class T>
int32_t LevelOf(const T& row) {
    // The two arrays are parallel: the value at an index belongs to the condition at the same
    // index. The shorter length is the limit, so a condition without a value is ignored. Example:
    // with ids {4, 1} and values {7, 12}, the level is 12.
    for (size_t i = 0; i < std::min(row.OpenDataIdArray.size(), row.OpenValueArray.size()); ++i)
        if (row.OpenDataIdArray[i] == USER_LEVEL_CONDITION) return row.OpenValueArray[i];
    return 0;
}

// The player level from which an item is sold. If the item's own row has none, the level of its crop is used.
int32_t OpenLevel(const DBC_ItemData& item) {
    // A level of 0 counts as none, so it leads on to the crop, too.
    if (const int32_t level = LevelOf(item)) return level;
    const Row<DBC_FarmData> farm = DBC_FarmData::GetData(item.FarmId, true);
    return farm ? LevelOf(*farm) : 0;
}

// Compares SortIndex alone, so rows with the same index count as equal.
constexpr auto BY_SORT_INDEX = [](const auto* a, const auto* b) { return a->SortIndex < b->SortIndex; };

template <class T>
RowList<T> Share(std::vector<Row<T>> rows) {
    return std::make_shared<std::vector<Row<T>>>(std::move(rows));
}

}  // namespace

// `rooms` copies `npc`, which works because `npc` is declared first and so initialized first. Both
// point to one empty list until SetShopItemData gives each its own.
GameDataShops::GameDataShops()
    : normal(std::make_shared<std::map<int32_t, GoodsByLevel>>()), npc(Share<DBC_ShopGoods>({})), rooms(npc) {}

void GameDataShops::SetShopItemData() {
    normal = std::make_shared<std::map<int32_t, GoodsByLevel>>();
    money.Clear();
    std::vector<Row<DBC_ShopGoods>> npcGoods, roomGoods;
    for (Row<DBC_ShopGoods> goods : DBC_ShopGoods::GetAll()) {
        if (goods->ShopType == Type_ShopType::NORMALSHOP) {
            // Creates the tab before checking the item, so a tab with only hidden goods exists and
            // is empty. The currency shop below adds a tab only with its first visible item.
            GoodsByLevel& tab = (*normal)[goods->TabID];
            if (Row<DBC_ItemData> item = ItemOf(goods)) tab[OpenLevel(*item)].push_back(goods);
        } else if (goods->ShopType == Type_ShopType::MONEYSHOP) {
            if (ItemOf(goods)) money[goods->TabID].push_back(goods);
        } else if (goods->ShopType == Type_ShopType::NPCSHOP) {
            if (ItemOf(goods)) npcGoods.push_back(goods);
        } else if (goods->ShopType == Type_ShopType::ROOMSHOP) {
            // For rooms, ItemId is a key of the table FieldList, not of ItemData, so ItemOf can't
            // be used here.
            const Row<DBC_FieldList> room = DBC_FieldList::GetData(goods->ItemId, true);
            if (room && IsDBCShow(room->isShow, room->IsTestData)) roomGoods.push_back(goods);
        }
    }
    npc = Share(std::move(npcGoods));
    rooms = Share(std::move(roomGoods));

    // In the developer mode, this marks the tabs that have new goods. On the live service, SetEtcData_ShopNewTag does
    // it.
    if (VtNetworkState::Kind != eVtNetworkKind::Nimbo)
        for (const auto& [tab, goods] : money.All()) Hooks::noteShopGoods(tab, goods);

    seasons.Make();
    guild.Make();
}

template <class Info, class Item>
void GameDataShops::Sets<Info, Item>::Make() {
    kinds.Clear();
    items.Clear();
    for (Row<Info> set : Info::GetAll()) {
        // Done for hidden sets as well, so their items can still be looked up by id.
        items[set->SeasonSetId];  // creates the set's list; the loop below skips items of unknown sets
        if (IsDBCShow(set->IsShow, set->IsTestData)) kinds[set->SetItemType].push_back(set);
    }
    kinds.Sort(BY_SORT_INDEX);
    for (Row<Item> item : Item::GetAll())
        if (IsDBCShow(item->IsShow, item->IsTestData) && items.All().contains(item->SeasonSetId))
            items[item->SeasonSetId].push_back(item);
    // Sorting has to come before std::unique, which only finds equal elements that are next to
    // each other. Items with SortIndex 1, 2, 2, 3 end up as 1, 2, 3, with one error for the set.
    items.Sort(BY_SORT_INDEX);
    for (const auto& [id, rows] : items.All()) {
        const auto isSamePlace = [](Row<Item> a, Row<Item> b) { return a->SortIndex == b->SortIndex; };
        const auto end = std::unique(items[id].begin(), items[id].end(), isSamePlace);
        if (end == items[id].end()) continue;
        VtDebug::LogError(eVtDebug::GameData, "{0}: set {1} has several items with one SortIndex",
                          Item::Table().GetName(), id);
        // std::unique only moves the kept items to the front; the leftover tail must be cut off
        // here.
        items[id].erase(end, items[id].end());
    }
}

template <class Info, class Item>
RowList<Info> GameDataShops::Sets<Info, Item>::Get(Type_SetItemType kind) const {
    if (kind != Type_SetItemType::NONE) return kinds.Find(kind);
    // With a single type, its stored list is already the sorted answer, so it is shared instead of
    // copied.
    if (kinds.All().size() < 2) return kinds.All().empty() ? nullptr : kinds.Find(kinds.All().begin()->first);
    std::vector<Row<Info>> all;
    for (const auto& [type, sets] : kinds.All()) all.insert(all.end(), sets.begin(), sets.end());
    // Each type's list is sorted only in itself, so the joined list needs sorting again: {1, 4}
    // and {2, 3} become 1, 2, 3, 4. The stable sort keeps sets with the same SortIndex in the
    // order in which they were joined.
    std::stable_sort(all.begin(), all.end(), BY_SORT_INDEX);
    return Share(std::move(all));
}
// The header's inline getters call Get, but its body is only in this source file. These
// instantiations provide the code for other files that use the getters.
template struct GameDataShops::Sets<DBC_SeasonShopSetInfo, DBC_SeasonShopSetItem>;
template struct GameDataShops::Sets<DBC_GuildShopSetInfo, DBC_GuildShopSetItem>;

std::shared_ptr<const GameDataShops::GoodsByLevel> GameDataShops::GetShopGoodsDataByTabID(int32_t TabId) const {
    return Entry(normal, TabId);
}

RowList<DBC_ShopGoods> GameDataShops::GetCashShopGoodsDataByTabID(int32_t TabId) const { return money.Find(TabId); }

RowList<DBC_SeasonShopSetItem> GameDataShops::GetSeasonShopItemById(int32_t SeasonSetId) const {
    return seasons.items.Find(SeasonSetId);
}

RowList<DBC_GuildShopSetItem> GameDataShops::_Get_GuildSetItemById(int32_t GuildSetId) const {
    return guild.items.Find(GuildSetId);
}

int32_t GameDataShops::_Get_GuildSetPrice(int32_t GuildSetId) const {
    // Adds up in 64 bits and limits the total at the end, so a large sum can't wrap around. Two
    // items at 1500000000 give 2147483647, not a negative price. An unknown set costs 0.
    int64_t price = 0;
    if (const RowList<DBC_GuildShopSetItem> items = _Get_GuildSetItemById(GuildSetId))
        for (Row<DBC_GuildShopSetItem> item : *items) price += item->BuyPriceValue;
    return int32_t(std::clamp<int64_t>(price, INT32_MIN, INT32_MAX));
}

// Reads the table directly and so doesn't depend on SetShopItemData. An unknown set gives 0, just
// like a set without a bonus.
int32_t GameDataShops::GetBonusItemIdByShopSetId(int32_t ShopSetId) {
    const Row<DBC_ShopSetInfo> set = DBC_ShopSetInfo::GetData(ShopSetId, false);
    return set ? set->ShowBonusItem : 0;
}
