// The context of the main shop and the currency shop: the goods of each tab, discounts and "new" tags.
#pragma once

#include "data/Row.h"
#include "engine/bind/Context.h"
#include "game/player/SharedContext.h"

struct DBC_ShopGoods;

class CDShop final : public Context, public SharedContext<CDShop> {
    CLASS_TYPE(CDShop)

public:
    // Lists the goods unless that has been done.
    void CheckShopItemInfo();
    // Null for a tab without goods.
    const std::vector<Row<DBC_ShopGoods>>* GetShopItemDictByTab(int32_t tabId) const;
    // Lists the goods again for the player's new level.
    void SetShopItemInfoByLevelUp();

    // Discounts in percent, by item.
    void SetDisCountInfos(const Dict<int32_t, int32_t>& infos);
    int32_t GetDisCountByItemId(int32_t itemId) const;

    // From the server's store: which tabs are tagged as new, and which goods the player has seen in each.
    void SetTagsByEtcData(const Dict<int32_t, bool>& newTags, const Dict<int32_t, std::set<int32_t>>& seenGoods);
    // Tags a tab as new when it has goods that the player has not seen.
    void SetItemListByTab(int32_t ShopTabID, const std::vector<Row<DBC_ShopGoods>>& GoodsList);

    // The goods through which the player can get an item, or null.
    Row<DBC_ShopGoods> IsContainItem(int32_t itemId) const;

private:
    Dict<int32_t, int32_t> discounts;
};
