// The guild's greenhouse. It stands in a zone of its own on the guild's field.
#pragma once

#include "data/store/Row.h"
#include "engine/bind/Context.h"
#include "game/player/SharedContext.h"

class CDFieldObject;
struct DBC_ZoneAreaInfo;
struct GuildFieldObject;

class CDGreenHouseObject final : public Context, public SharedContext<CDGreenHouseObject> {
    CLASS_TYPE(CDGreenHouseObject)

public:
    // Stores the greenhouse's record. Called when the greenhouse is added to the guild's field.
    void SetGreenHouseObjectContext(const GuildFieldObject& object);
    // Sets GreenHouseObjectContext to the greenhouse that a field shows.
    void UpdateGreenHouseObjectContext(int32_t fieldId);
    // Whether the field shows a copy of the greenhouse. Only the guild's hall shows the greenhouse itself.
    bool IsCloneObject() const;
    // The item id of the greenhouse shown, or 0.
    int32_t GreenHouseObject_ItemID() const;
    void Reset() { GreenHouseObjectContext = nullptr; }

    // A random area of the field's greenhouse zone, or null.
    Row<DBC_ZoneAreaInfo> GetGreenHouseZoneAreaInfo(int32_t fieldId) const;
    // A new record for a greenhouse. Null if the item is unknown or the field has no greenhouse zone.
    std::shared_ptr<CDFieldObject> CreateNewGreenHouseContext(int32_t itemId, int32_t fieldId) const;

    int32_t GreenHouseZone_GroupID = 11;
    std::shared_ptr<CDFieldObject> GreenHouseObjectContext;  // null without a greenhouse

private:
    std::shared_ptr<CDFieldObject> m_cloneMyGreenHouseObjectContext;
};
