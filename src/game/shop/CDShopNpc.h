// The NPC's shop, whose goods change with the day.
#pragma once

#include "engine/bind/Context.h"
#include "game/player/SharedContext.h"

struct VtDBShopNpc;

class CDShopNpc final : public Context, public SharedContext<CDShopNpc> {
    CLASS_TYPE(CDShopNpc)

public:
    void SetByDB(const VtDBShopNpc& record);
};
