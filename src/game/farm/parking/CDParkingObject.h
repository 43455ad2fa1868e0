// The car on the parking spot of the current field. Only the home has a record of the car, so the villa shows a copy.
#pragma once

#include "data/store/Row.h"
#include "engine/bind/Context.h"
#include "game/player/SharedContext.h"

class CDFieldObject;
struct DBC_ZoneAreaInfo;

class CDParkingObject final : public Context, public SharedContext<CDParkingObject> {
    CLASS_TYPE(CDParkingObject)

public:
    CDParkingObject();

    // Sets ParkingObjectContext for a field: to the host's car during a visit, otherwise to the player's car.
    void UpdateParkingObjectContext(int32_t fieldId);
    // Whether the car shown is a local copy, which the field has no record of.
    bool IsCloneObject() const;
    // The item id of the car shown, or 0.
    int32_t ParkingObject_ItemID() const;
    void Reset() { ParkingObjectContext = nullptr; }

    // A random area of the field's parking zone, or null.
    Row<DBC_ZoneAreaInfo> GetParkingZoneAreaInfo(int32_t fieldId) const;
    // A new record for a parked car. Null if the item is unknown or the field has no parking spot.
    std::shared_ptr<CDFieldObject> CreateNewParkingContext(int32_t itemId, int32_t fieldId) const;

    int32_t ParkingZone_GroupID = 35;                     // the zone group that the home and the villa share
    std::shared_ptr<CDFieldObject> ParkingObjectContext;  // null without a car

private:
    std::shared_ptr<CDFieldObject> m_cloneMyParkingObjectContext, m_cloneFriendParkingObjectContext;
};
