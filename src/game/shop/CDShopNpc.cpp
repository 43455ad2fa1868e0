/*
 * The methods here only call NotBuilt. GetWaitStockSeconds passes it an empty list and
 * IsContainItem passes null, and both return its result.
 */
#include "game/shop/CDShopNpc.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(CDShopNpc, Context)

void CDShopNpc::SetByDB(const VtDBShopNpc& record) { NotBuilt(); }

void CDShopNpc::SetShopNpcByEtcData(const Dict<std::string, std::string>* ShopItemsDic) { NotBuilt(); }

void CDShopNpc::SetShopNpcObject(bool dailyReset) { NotBuilt(); }

std::vector<float> CDShopNpc::GetWaitStockSeconds() const { return NotBuilt(std::vector<float>()); }

void CDShopNpc::SetShopNpcAnimObject(VtPlacementObject* object) { NotBuilt(); }

Row<DBC_ShopGoods> CDShopNpc::IsContainItem(int32_t itemId) const { return NotBuilt(nullptr); }
