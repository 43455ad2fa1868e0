// The context of the item information window: everything that it shows about one item, and which buttons it offers.
#pragma once

#include "engine/bind/Context.h"
#include "game/player/SharedContext.h"

class CDItemInfo final : public Context, public SharedContext<CDItemInfo> {
    CLASS_TYPE(CDItemInfo)
};
