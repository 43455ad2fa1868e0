// The greenhouse that stands in its zone of the guild's field.
#pragma once

#include "engine/bind/Context.h"
#include "game/player/SharedContext.h"

struct GuildFieldObject;

class CDGreenHouseObject final : public Context, public SharedContext<CDGreenHouseObject> {
    CLASS_TYPE(CDGreenHouseObject)

public:
    void SetGreenHouseObjectContext(const GuildFieldObject& object);

    int32_t GreenHouseZone_GroupID = 11;
};
