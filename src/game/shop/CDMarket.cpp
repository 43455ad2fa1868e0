/*
 * The methods here only call NotBuilt, and IsExistAlreadySellSale returns what it gives for false.
 * MarketKeywordList is filled from outside, by the login's SetEtcData_Keyword.
 */
#include "game/shop/CDMarket.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(CDMarket, Context)

void CDMarket::SetByDB(const VtDBMarket& dbMarket) { NotBuilt(); }

void CDMarket::CheckChangeAnimObject(VtPlacementObject* placementObject) { NotBuilt(); }

void CDMarket::SetNimboMySales(const List<UserMarketSale>& sales) { NotBuilt(); }

void CDMarket::SetTodayMarketPurchaseCount(int32_t RemainPurchaseCnt, bool IsSetUpdateTime) { NotBuilt(); }

void CDMarket::SetMyMarketSlotInfo(int32_t CurrentMarketExpandId) { NotBuilt(); }

bool CDMarket::IsExistAlreadySellSale() const { return NotBuilt(false); }
