// The market between players: the player's own stand and what others offer.
#pragma once

#include "engine/bind/Context.h"
#include "game/player/SharedContext.h"

class VtPlacementObject;
struct VtDBMarket;

class CDMarket final : public Context, public SharedContext<CDMarket> {
    CLASS_TYPE(CDMarket)

public:
    void SetByDB(const VtDBMarket& dbMarket);
    // Refreshes the animation and the balloons of one market stand, or of all for null.
    void CheckChangeAnimObject(VtPlacementObject* placementObject);
};
