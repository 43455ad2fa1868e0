#include "game/shop/CDShop.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(CDShop, Context)

void CDShop::SetDisCountInfos(const Dict<int32_t, int32_t>& infos) {
    discounts = infos;
    NotBuilt();
}

int32_t CDShop::GetDisCountByItemId(int32_t itemId) const {
    const int32_t* percent = discounts.Find(itemId);
    return percent ? *percent : 0;
}

void CDShop::SetTagsByEtcData(const Dict<int32_t, bool>& newTags, const Dict<int32_t, std::set<int32_t>>& seenGoods) {
    NotBuilt();
}

void CDShop::SetItemListByTab(int32_t ShopTabID, const std::vector<Row<DBC_ShopGoods>>& GoodsList) { NotBuilt(); }

void CDShop::SetShopItemInfoByLevelUp() { NotBuilt(); }

void CDShop::CheckShopItemInfo() { NotBuilt(); }

const std::vector<Row<DBC_ShopGoods>>* CDShop::GetShopItemDictByTab(int32_t) const {
    NotBuilt();
    return nullptr;
}

Row<DBC_ShopGoods> CDShop::IsContainItem(int32_t itemId) const { return NotBuilt(nullptr); }
