// The context of the bar that buys goods by placing them.
#pragma once

#include "engine/bind/Context.h"
#include "game/player/SharedContext.h"

class CDFarm;
class VtPlacementObject;

class CDShopEditBottom final : public Context, public SharedContext<CDShopEditBottom> {
    CLASS_TYPE(CDShopEditBottom)

public:
    // Remembers the place of a tree that this harvest uses up, so that the next one bought can stand there.
    void AddHarvestList(const VtPlacementObject& object, const CDFarm& farm, int32_t fieldId);
};
