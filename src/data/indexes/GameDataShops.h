// Lists of everything that the shops sell: goods, rooms, and the item sets of past seasons and of the guild. Hidden
// items are left out.
#pragma once

#include "data/store/RowList.h"

struct DBC_GuildShopSetInfo;
struct DBC_GuildShopSetItem;
struct DBC_SeasonShopSetInfo;
struct DBC_SeasonShopSetItem;
struct DBC_ShopGoods;
enum class Type_SetItemType : int32_t;

class GameDataShops {
public:
    // Goods by unlock level, the lowest first.
    using GoodsByLevel = std::map<int32_t, std::vector<Row<DBC_ShopGoods>>>;
    // The goods in a tab of the normal shop: null for an unknown tab, empty if all its goods are hidden.
    std::shared_ptr<const GoodsByLevel> GetShopGoodsDataByTabID(int32_t TabId) const;
    // The goods in a tab of the currency shop, or null if there are none.
    RowList<DBC_ShopGoods> GetCashShopGoodsDataByTabID(int32_t TabId) const;
    const RowList<DBC_ShopGoods>& NpcShopGoods() const { return npc; }
    const RowList<DBC_ShopGoods>& GetRoomShopGoodsData() const { return rooms; }

    // The item sets of one type (NONE for all types), sorted by SortIndex; null if there are none.
    RowList<DBC_SeasonShopSetInfo> GetSeasonShopSetInfoData(Type_SetItemType setItemType) const {
        return seasons.Get(setItemType);
    }
    RowList<DBC_GuildShopSetInfo> GetGuildSetInfoData(Type_SetItemType setItemType) const {
        return guild.Get(setItemType);
    }
    // Whether a shop has item sets of more than one type, and so needs tabs for the types.
    bool IsShowSeasonOffToggleTab() const { return seasons.kinds.All().size() > 1; }
    bool IsShowGuildSetToggleTab() const { return guild.kinds.All().size() > 1; }
    // The items of a set, sorted by SortIndex. Also works for hidden sets. Null if there is no such set.
    RowList<DBC_SeasonShopSetItem> GetSeasonShopItemById(int32_t SeasonSetId) const;
    RowList<DBC_GuildShopSetItem> _Get_GuildSetItemById(int32_t GuildSetId) const;
    // The total price of a set.
    int32_t _Get_GuildSetPrice(int32_t GuildSetId) const;
    // The item that a set (DBC_ShopSetInfo) shows as its bonus; 0 for none.
    static int32_t GetBonusItemIdByShopSetId(int32_t ShopSetId);

protected:
    GameDataShops();
    void SetShopItemData();

private:
    // The item sets of one shop.
    template <class Info, class Item>
    struct Sets {
        RowGroups<Type_SetItemType, Info> kinds;
        RowGroups<int32_t, Item> items;

        void Make();
        RowList<Info> Get(Type_SetItemType kind) const;
    };

    std::shared_ptr<std::map<int32_t, GoodsByLevel>> normal;
    RowGroups<int32_t, DBC_ShopGoods> money;
    RowList<DBC_ShopGoods> npc, rooms;
    Sets<DBC_SeasonShopSetInfo, DBC_SeasonShopSetItem> seasons;
    Sets<DBC_GuildShopSetInfo, DBC_GuildShopSetItem> guild;
};
