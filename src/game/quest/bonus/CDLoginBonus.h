// The weekly login bonus.
#pragma once

#include "engine/bind/Context.h"

struct CheckInGamePromotionRes;

class CDLoginBonus final : public Context {
    CLASS_TYPE(CDLoginBonus)

public:
    bool dailyReset = false;  // a new day has begun, so the player has to check in again

    void SetByNimbo(const CheckInGamePromotionRes& res);
    // Checks in again when the screen next returns to the home, if dailyReset is set.
    void SetEventCallback();
    bool m_isShowLoginBonusWindow = false;
};
