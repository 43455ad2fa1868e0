// The context of the guide book's search.
#pragma once

#include "game/player/SharedContext.h"
#include "game/shop/market/CDProductSearch.h"

class CDGuidebookMain final : public CDProductSearch, public SharedContext<CDGuidebookMain> {
    CLASS_TYPE(CDGuidebookMain)
};
