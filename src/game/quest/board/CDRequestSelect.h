// The context of the window in which the player picks an item to request.
#pragma once

#include "engine/bind/Context.h"
#include "game/player/SharedContext.h"

class CDRequestSelect final : public Context, public SharedContext<CDRequestSelect> {
    CLASS_TYPE(CDRequestSelect)

public:
    List<Text> RequestKeywordList;  // recent search words, newest first
};
