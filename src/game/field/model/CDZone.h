// One zone of a field: a part that is opened as a whole and has one wall skin and one floor skin.
#pragma once

#include "data/store/Row.h"
#include "engine/bind/Context.h"
#include "generated/enums/eVtZoneState.h"

class CDField;
class CDSkinItem;
struct DBC_ZoneList;
struct GuildZone;
struct UserZone;
struct VtDBZone;

class CDZone final : public Context {
    CLASS_TYPE(CDZone)

public:
    CDZone();

    // Read the record of an open zone. The zone's id follows from the record's zone group, and is -1 if unknown.
    void SetByDB(const CDField& field, const UserZone& record);
    void SetByDB(const CDField& field, const GuildZone& record);
    void SetByDB(const CDField& field, const VtDBZone& record);
    // Returns a copy that has skin items of its own.
    std::shared_ptr<CDZone> Clone() const;
    void CopyTo(CDZone& destination) const;

    // Checks the conditions and the materials for opening the zone.
    void LateUpdateZoneOpenCondition();
    Row<DBC_ZoneList> ZoneListData() const;

    int32_t Field_UniqueKey = 0;
    int32_t Zone_UniqueKey = 0;  // the server's key; 0 while the zone is closed
    int32_t Zone_ID = 0;
    eVtZoneState ZoneState = eVtZoneState::Closed;
    // The skins of the walls and the floor. They are never null.
    std::shared_ptr<CDSkinItem> Skin_Wall;
    std::shared_ptr<CDSkinItem> Skin_Floor;
    OBSERVABLE(bool, IsAllConditionOk, false)
    // Ready: the conditions are met, and the player has the materials. Only the first ready zone of a field is "next"
    // and shows the button for opening it.
    OBSERVABLE(bool, IsReadyToOpen, false)
    OBSERVABLE(bool, IsNextToOpen, false)
    // True if the client added the zone because the home lacked it. The server doesn't know the zone's key.
    bool IsInvented = false;

private:
    void Open(const CDField& field, int32_t uniqueKey, int32_t groupId);
};
