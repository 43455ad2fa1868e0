// The context of the window in which the player picks an item to ask for.
#pragma once

#include "game/player/SharedContext.h"
#include "game/shop/market/CDProductSearch.h"

class CDRequestSelect final : public CDProductSearch, public SharedContext<CDRequestSelect> {
    CLASS_TYPE(CDRequestSelect)

public:
    List<Text> RequestKeywordList;  // recent search words, newest first
};
