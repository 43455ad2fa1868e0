// The offers that pop up after a login or a new level.
#pragma once

#include "core/Singleton.h"

struct UserPopupPromotion;

class VtCashPromotionMgr final : public VtSingleton<VtCashPromotionMgr> {
    CLASS_TYPE(VtCashPromotionMgr)

public:
    // Shows the pending offers one by one.
    Routine _ShowCashPromotion();

    // Shows what an offer has brought. onConfirmed runs when the player closes that with OK.
    void OnPurhcaseSuccess(Callback<> onConfirmed);

    // Adds the offers that a level-up or a tutorial has brought.
    void SetPromotion_Nimbo(const List<UserPopupPromotion>& promotions);
};
