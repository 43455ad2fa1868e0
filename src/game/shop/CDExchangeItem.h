// The exchange machine: what the player has put in, and what it gives for it.
#pragma once

#include "engine/bind/Context.h"
#include "game/player/SharedContext.h"

class CDExchangeItem final : public Context, public SharedContext<CDExchangeItem> {
    CLASS_TYPE(CDExchangeItem)

public:
    void SetEmpty();
};
