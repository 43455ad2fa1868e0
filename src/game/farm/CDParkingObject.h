// The car that stands in the home's parking zone.
#pragma once

#include "engine/bind/Context.h"
#include "game/player/SharedContext.h"

class CDFieldObject;

class CDParkingObject final : public Context, public SharedContext<CDParkingObject> {
    CLASS_TYPE(CDParkingObject)

public:
    int32_t ParkingZone_GroupID = 35;

    std::shared_ptr<CDFieldObject> m_parkingObjectContext;  // null without a car
};
