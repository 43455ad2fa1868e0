// The weekly login bonus.
#pragma once

#include "engine/bind/Context.h"

class CDLoginBonus final : public Context {
    CLASS_TYPE(CDLoginBonus)

public:
    bool dailyReset = false;  // a new day has begun, so the player has to check in again
};
