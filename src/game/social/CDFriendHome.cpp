/*
 * Answers questions about the market stand of a visited home and keeps its list of sales up to
 * date after a purchase.
 */
#include "game/social/CDFriendHome.h"

#include "game/NotBuilt.h"
#include "game/shop/market/MarketSale.h"

DESCRIBE_EMPTY(CDFriendHome, Context)

bool CDFriendHome::IsFriend() const { return NotBuilt(false); }

bool CDFriendHome::IsExistSale() const {
    return std::ranges::count(NimboFriendSales, SaleOnOffer, &UserMarketSale::state) > 0;
}

int32_t CDFriendHome::GetEmptyMyMarketSlot() const {
    // Each listed sale takes up a slot, whatever its state: 8 slots with 3 sales leave 5.
    return std::max(0, SignUpMaxSlotCount - int32_t(NimboFriendSales.size()));
}

void CDFriendHome::UpdateBuySale(const UserMarketSale& sale) {
    // Removing the old entry first keeps the sale from being listed twice.
    std::erase_if(NimboFriendSales, [&](const UserMarketSale& old) { return old.saleId == sale.saleId; });
    NimboFriendSales.push_back(sale);
}

void CDFriendHome::UpdateBuySaleById(const std::string& saleId) {
    for (UserMarketSale& sale : NimboFriendSales)
        if (sale.saleId == saleId) sale.state = SaleSold;
}
