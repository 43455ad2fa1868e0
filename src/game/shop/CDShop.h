// The context of the main shop and the currency shop: the goods of each tab, discounts, "new" tags, and the sets that
// the server offers. Requests fill it, and windows show it.
#pragma once

#include <map>

#include "data/store/Row.h"
#include "engine/bind/Context.h"
#include "game/player/SharedContext.h"
#include "game/shop/goods/ShopTags.h"

enum class Type_SetItemType : int32_t;
struct DBC_GuildShopSetInfo;
struct DBC_SeasonShopSetInfo;
struct DBC_ShopGoods;
struct DBC_ShopInfo;
struct GetGuildShopSetRes;
struct GetSeasonShopSetRes;
struct GetSetGoodsRes;
struct Res_GetSetGoods;
struct UserShopSetInfo;
struct UserShopSetItem;
template <class SetRow>
struct SetOffer;

class CDShop final : public Context, public SharedContext<CDShop> {
    CLASS_TYPE(CDShop)

public:
    using Goods = std::vector<Row<DBC_ShopGoods>>;

    CDShop();
    ~CDShop() override;

    // Lists the goods of each tab: all unlocked goods, and a preview of locked ones. The preview covers the next two
    // player levels that unlock goods in the tab.
    void SetShopItemInfo();
    // Lists the goods, unless they are listed already.
    void CheckShopItemInfo();
    // Call this after a level-up. Lists the goods again. If the player may now own more of an item, the item's tab is
    // tagged as new.
    void SetShopItemInfoByLevelUp();
    const std::vector<Row<DBC_ShopInfo>>& ShopTabList() const { return m_ShopTabList; }
    int32_t GetFirstTabID() const;
    // The goods of a tab, or null if it has none.
    const Goods* GetShopItemDictByTab(int32_t tabId) const;
    // Finds what the player should buy to get an item: the item itself (in any grade), or something that makes it, such
    // as a tree. Returns null if the shop has no such goods, or if the player may not own more of them.
    Row<DBC_ShopGoods> IsContainItem(int32_t itemId);
    // Whether the player meets all level conditions now, or will meet them at the next level.
    static bool IsCheckOpenConditionByShop(const List<int32_t>& openDataIds, const List<int32_t>& openValues);

    // Discounts in percent, by item.
    void SetDisCountInfos(const Dict<int32_t, int32_t>& infos);
    const Dict<int32_t, int32_t>& GetDisCountInfos() const { return m_DisCountInfos; }
    int32_t GetDisCountByItemId(int32_t itemId) const;

    // Returns the "new" tags of the tabs. The server stores them. In the developer mode, the device stores them.
    ShopTags& ShopTagCheck();
    // Stores the tags from the server: which tabs are new, and which goods have been listed in each tab before.
    void SetTagsByEtcData(const Dict<int32_t, bool>& newTags, const Dict<int32_t, std::set<int32_t>>& seenGoods);
    // Tags a tab as new if some of its goods have not been listed there before.
    void SetItemListByTab(int32_t ShopTabID, const Goods& GoodsList);
    void ChangeShopNewTagTab(int32_t tabId, bool isNew);
    // Copies the tags to the flags below, such as IsNewGoldTab.
    void SetShopTagTab();
    void UpdateMainMenuBadge();
    // Does nothing, because the login has already loaded the tags.
    void GetTagMark() {}

    // Goods that are sold together in sets. Replies without a list are ignored. For an unknown id, returns null.
    void SettingSetGoods(const GetSetGoodsRes& res);
    void SettingSetGoods(const Res_GetSetGoods& res);
    const List<UserShopSetInfo>& GetShopSetInfo() const;
    const UserShopSetInfo* GetSetInfoByShopSetId(int32_t setId) const;
    const List<UserShopSetItem>* GetSetGoodsByShopSetId(int32_t setId) const;

    // The sets of goods in the guild's shop and from past seasons (sets/SetOffers.h), in the order of their SortIndex.
    // The kind NONE stands for all kinds.
    void SettingGuildSetInfos(const GetGuildShopSetRes& res);
    void SettingSeasonOffInfos(const GetSeasonShopSetRes& res);
    std::vector<SetOffer<DBC_GuildShopSetInfo>> GetGuildSetInfoData(Type_SetItemType kind);
    std::vector<SetOffer<DBC_SeasonShopSetInfo>> GetSeasonShopSetInfoData(Type_SetItemType kind);
    // Whether the player can filter the sets by kind. The shop needs no filter if all sets are of the same kind.
    bool IsShowGuildOffToggleTab() const;
    bool IsShowSeasonOffToggleTab() const;

    std::map<int32_t, Goods> m_ShopItemDict;  // by tab

    OBSERVABLE(bool, IsNewGoldTab, false)
    OBSERVABLE(bool, IsNewHeartTab, false)
    OBSERVABLE(bool, IsNewStarJewelTab, false)
    OBSERVABLE(bool, IsNewTreeTab, false)
    OBSERVABLE(bool, IsNewLiveStockTab, false)
    OBSERVABLE(bool, IsNewCraftTab, false)
    OBSERVABLE(bool, IsNewSetTab, false)
    OBSERVABLE(bool, IsNewDyeTab, false)
    OBSERVABLE(bool, IsNewPotionTab, false)
    OBSERVABLE(bool, IsNewSeasonOffTab, false)

private:
    struct Sets;

    void StoreSetGoods(const List<UserShopSetInfo>& infos, const List<UserShopSetItem>& items);
    void TagSeasonOffSets();

    Dict<int32_t, int32_t> m_DisCountInfos;
    std::vector<Row<DBC_ShopInfo>> m_ShopTabList;
    ShopTagCheckEtcInfo m_ShopTagCheckInfo;
    LocalShopTags localTags;
    std::unique_ptr<Sets> sets;
};
