/*
 * Builds the records for the shops' lists, looking up item data and prices in the constructors so
 * that the slots only have to draw them. A failed lookup leaves fields at their null or 0
 * defaults.
 */
#include "game/shop/goods/ShopRows.h"

#include "data/indexes/GameDataShops.h"
#include "data/rules/Discount.h"
#include "game/shop/CDShop.h"
#include "generated/data/DBC_GuildShopSetItem.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_SeasonShopSetItem.h"
#include "generated/data/DBC_ShopGoods.h"

static constexpr int32_t tallestBlock = 10;

GoodsSlotData::GoodsSlotData(Row<DBC_ShopGoods> goods)
    : m_ShopGoodsData(goods), m_ItemData(goods ? DBC_ItemData::GetData(goods->ItemId, true) : nullptr) {}

// Goods ids that can be focused are above 0, so -1 never matches a focus.
int64_t GoodsSlotData::UniqueKey() const { return m_ShopGoodsData ? m_ShopGoodsData->ShopID : -1; }

void GoodsSlotData::SetBlockSize(int32_t cellsPerLine) {
    // Without item data there is no icon size, and SetParentWidgetSize stays false.
    if (!m_ItemData) return;
    SetLengthCount(m_ItemData->IconWidth, m_ItemData->IconHeight, cellsPerLine, tallestBlock);
    SetParentWidgetSize = true;
}

ShopNpcSlotData::ShopNpcSlotData(std::shared_ptr<CDShopNpcItem> entry, Row<DBC_ShopGoods> goods, int32_t cellsPerLine)
    : GoodsSlotData(goods), m_ShopNpcItem(std::move(entry)) {
    // Works here because the base constructor has already looked up m_ItemData.
    SetBlockSize(cellsPerLine);
}

ShopSetMainSlotData::ShopSetMainSlotData(const UserShopSetInfo& set) : m_ShopSetInfo(set) {
    // An id of 0 means that the set has no bonus.
    if (const int32_t bonusId = GameDataShops::GetBonusItemIdByShopSetId(set.shopSetId))
        m_BonusItemData = DBC_ItemData::GetData(bonusId, true);
}

ShopSetItemSlotData::ShopSetItemSlotData(const UserShopSetItem& piece) : m_ShopSetItem(piece) {
    const UserShopSetInfo* set = CDShop::Get()->GetSetInfoByShopSetId(piece.shopSetId);
    if (!set) return;
    m_ShopSetInfo = *set;
    m_ItemData = DBC_ItemData::GetData(piece.itemId, true);
}

ShopSeasonOffItemSlotData::ShopSeasonOffItemSlotData(Row<DBC_SeasonShopSetItem> piece, int32_t saleRate)
    : m_SeasonShopSetItem(piece) {
    if (piece) m_ItemData = DBC_ItemData::GetData(piece->ItemId, true);
    // This also covers a null piece, so reading `piece` below is valid. A season piece takes its
    // price from the item, so without the item both prices stay 0.
    if (!m_ItemData) return;
    SetItemIndex = piece->SetItemIndex;
    OrignPrice = m_ItemData->BuyPriceValue;
    CurrentPrice = PiecePrice(OrignPrice, saleRate);
}

ShopGuildSetItemSlotData::ShopGuildSetItemSlotData(Row<DBC_GuildShopSetItem> piece, int32_t saleRate, bool isPurchased)
    : m_GuildSetItem(piece) {
    if (!piece) return;
    m_ItemData = DBC_ItemData::GetData(piece->ItemId, true);
    SetItemIndex = piece->SetItemIndex;
    // A guild piece has its own price, unlike a season piece, so the prices are set even if the
    // item isn't found.
    OrignPrice = piece->BuyPriceValue;
    CurrentPrice = PiecePrice(OrignPrice, saleRate);
    m_isPurchased = isPurchased;
}
