/*
 * Gives sales from the live service, the developer mode and the inventory one common form, so that
 * callers needn't know the source. The constructors translate each source's state into
 * eMarketSlotState and keep the source record beside the common fields. Prices, item slots and
 * timeline posts are then derived from those common fields alone.
 */
#include "game/shop/market/MarketSale.h"

#include "data/rules/MarketPrices.h"
#include "engine/base/Format.h"
#include "game/items/CDInventoryItem.h"
#include "game/items/slots/VtUIBaseItemSlotInfo.h"
#include "game/player/Saturate.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/eMarketItemState.h"
#include "generated/net/dbitems.h"
#include "generated/net/feeds.h"

CDMarketItem::CDMarketItem(const VtDBMarketItem& record)
    : UserID(record.UserID),
      UniqueKey(record.UniqueKey),
      ItemId(record.ItemId),
      ItemCount(record.ItemCount),
      RewardUnitValue(record.RewardUnitValue),
      SignUpTime(record.SignUpTime),
      PurchaseUserProfileUrl(record.PurchaseUserProfileUrl),
      PurchaseUserNickName(record.PurchaseUserNickName),
      SkinColorIdA(record.SkinColorIdA),
      SkinColorIdB(record.SkinColorIdB) {
    // A record in any other state leaves MarketSlotState at its default.
    if (record.MarketItemState == eMarketItemState::Normal) MarketSlotState = eMarketSlotState::Normal;
    if (record.MarketItemState == eMarketItemState::IsAlreadySell) MarketSlotState = eMarketSlotState::IsAlreadySell;
}

// A state that is neither on offer nor sold becomes None, so searches for either of those states
// pass over the sale.
MarketSale::MarketSale(const UserMarketSale& sale)
    : MarketSlotState(sale.state == SaleOnOffer ? eMarketSlotState::Normal
                      : sale.state == SaleSold  ? eMarketSlotState::IsAlreadySell
                                                : eMarketSlotState::None),
      ItemId(sale.itemId),
      ItemCount(sale.itemCount),
      UnitPrice(sale.itemPrice),
      SkinColorIdA(sale.skinColorIdA),
      SkinColorIdB(sale.skinColorIdB),
      userMarketSale(sale) {}

MarketSale::MarketSale(const CDMarketItem& item)
    : MarketSlotState(item.MarketSlotState),
      ItemId(item.ItemId),
      ItemCount(item.ItemCount),
      UnitPrice(item.RewardUnitValue),
      SkinColorIdA(item.SkinColorIdA),
      SkinColorIdB(item.SkinColorIdB),
      cdMarketItem(item) {}

// Describes an item that isn't on sale yet: only the id is set, and the other fields keep their
// defaults.
MarketSale MarketSale::Of(int32_t itemId) {
    MarketSale sale;
    sale.ItemId = itemId;
    return sale;
}

MarketSale MarketSale::Of(const CDInventoryItem& entry) {
    MarketSale sale = Of(entry.Item_ID);
    // Only a CDInventoryUniqItem carries skin colours, so the cast fails for other entries and
    // their colours stay at the defaults.
    if (const auto* clothes = dynamic_cast<const CDInventoryUniqItem*>(&entry)) {
        sale.SkinColorIdA = clothes->SkinColorIdA();
        sale.SkinColorIdB = clothes->SkinColorIdB();
    }
    return sale;
}

Row<DBC_ItemData> MarketSale::ItemData() const { return DBC_ItemData::GetData(ItemId, false); }

// The result can be empty, so each caller needs a substitute: GetTotalText shows "-" and ToFeed
// uses 0.
std::optional<int64_t> MarketSale::GetTotal() const { return MarketPrices::GetTotal(ItemCount, UnitPrice); }

std::string MarketSale::GetTotalText() const {
    const std::optional<int64_t> total = GetTotal();
    // Groups the digits in threes, so 1234567 becomes "1,234,567".
    return total ? Format("{0:#,0}", *total) : "-";
}

void MarketSale::ShowItem(VtUIBaseItemSlotInfo* slot, VtObjectHandler* display, UIRect* clippingRect) const {
    if (!slot) return;
    const Row<DBC_ItemData> item = ItemData();
    if (item)
        slot->SetItemSlot(item, 1,
                          {.SkinColorIdA = SkinColorIdA, .SkinColorIdB = SkinColorIdB, .parentRect = clippingRect});
    else
        slot->EmptySlot();
    slot->ShowObject(display, item, clippingRect);
}

GameFeed_Market MarketSale::ToFeed() const {
    // The post stores the price in 32 bits, so a total of 3,000,000,000 becomes 2,147,483,647 and
    // doesn't wrap to a negative number. GameFeed_Market::Of fills the same record, so keep the
    // two in step.
    return {.ItemID = ItemId,
            .ItemPrictValue = SaturateToInt32(GetTotal().value_or(0)),
            .ItemCount = ItemCount,
            .SkinColorAId = SkinColorIdA,
            .SkinColorBId = SkinColorIdB};
}
