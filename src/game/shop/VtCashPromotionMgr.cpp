/*
 * Routes each promotion call to NotBuilt; the co_return makes _ShowCashPromotion a coroutine, as
 * its return type Routine needs.
 */
#include "game/shop/VtCashPromotionMgr.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(VtCashPromotionMgr, Component)

Routine VtCashPromotionMgr::_ShowCashPromotion() {
    NotBuilt();
    co_return;
}

void VtCashPromotionMgr::SetPromotion_Nimbo(const List<UserPopupPromotion>& promotions) { NotBuilt(); }

void VtCashPromotionMgr::OnPurhcaseSuccess(Callback<> onConfirmed) { NotBuilt(); }
