// The greenhouse that stands in its zone of the guild's field.
#pragma once

#include "engine/bind/Context.h"
#include "game/player/SharedContext.h"

struct GuildFieldObject;

class CDFieldObject;

class CDGreenHouseObject final : public Context, public SharedContext<CDGreenHouseObject> {
    CLASS_TYPE(CDGreenHouseObject)

public:
    void SetGreenHouseObjectContext(const GuildFieldObject& object);

    int32_t GreenHouseZone_GroupID = 11;
    // Chooses the greenhouse that a field shows.
    void UpdateGreenHouseObjectContext(int32_t fieldId);
    // Whether that is a local copy, which the field has no record of.
    bool IsCloneObject() const;

    std::shared_ptr<CDFieldObject> m_GreenHouseObjectContext;  // null without a greenhouse
};
