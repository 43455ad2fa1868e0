/*
 * Reports what trades at a player's market stall, and extensions of the stall, do to money and
 * items. A purchase or a sale is split into two methods, one for the money and one for the item,
 * so the caller needs both to report a whole trade. The money and a bought item carry the other
 * player's id, while a sold item is reported as dismissed, without a source. An extension takes
 * its price and sizes from DBC_MarketExpandData.
 */
#include "game/analytics/TallyPlayManager.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_MarketExpandData.h"
#include "generated/enums/TPEntity.h"
#include "generated/enums/TPOperation.h"

namespace {

constexpr const char* market_category_slug = "시장 가판대";
constexpr const char* market_expand_slug = "시장 가판대 확장";

TPSource TradeWith(const std::string& playerId) { return {TPEntity::ShopPurchase, market_category_slug, playerId}; }

}  // namespace

void TallyPlayManager::TPStashMarket_MarketBuy_UseCurrency(const UserMoney& adjustMoney,
                                                           const std::string& sale_user_uuid) {
    TPStash_UseCurrency(adjustMoney, TradeWith(sale_user_uuid));
    UploadData();
}

void TallyPlayManager::TPStashMarket_MarketBuy_GetItem(int32_t itemId, int32_t item_quantity,
                                                       const std::string& sale_user_uuid) {
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(itemId, true);
    if (!item) return;
    // An item row can stand for a currency, which has its own kind of report.
    if (GetTPItemType(item) == ItemType::Currency)
        TPStash_GetCurrencyByItemID(itemId, float(item_quantity), TradeWith(sale_user_uuid));
    else
        TPStash_GetItem(itemId, float(item_quantity), TradeWith(sale_user_uuid));
    UploadData();
}

void TallyPlayManager::TPStashMarket_MarketSale_GetCurrency(const UserMoney& adjustMoney,
                                                            const std::string& buyer_user_uuid) {
    TPStash_GetCurrency(adjustMoney, TradeWith(buyer_user_uuid));
    UploadData();
}

void TallyPlayManager::TPStashMarket_MarketSale_DismissItem(int32_t itemId, int32_t item_quantity) {
    TPStash_DismissItem(itemId, float(item_quantity));
    UploadData();
}

void TallyPlayManager::TPStashMarket_ExpandSlot(int32_t marketExpandID) {
    const Row<DBC_MarketExpandData> step = DBC_MarketExpandData::GetData(marketExpandID, true);
    if (!step) return;
    StashCurrency(TPOperation::UseCurrency, step->BuyPriceType, float(step->BuyPriceValue),
                  {TPEntity::ChangeCustomAbility, market_category_slug, market_expand_slug});
    // The row before this one supplies the old size, and without such a row the old value stays
    // empty. If the two rows hold 10 and 12, the report gives 12 as the new size and 10 as the old
    // one.
    const Row<DBC_MarketExpandData> before = DBC_MarketExpandData::GetData(marketExpandID - 1, false);
    Stash(TPOperation::ChangeCustomAbility, std::string(market_expand_slug), step->MaxCnt,
          std::string(market_category_slug), before ? std::optional(before->MaxCnt) : std::nullopt);
    UploadData();
}
