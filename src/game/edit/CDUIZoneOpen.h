// The context of the windows that offer a zone and that celebrate its opening.
#pragma once

#include "data/Row.h"
#include "engine/bind/Context.h"
#include "game/player/SharedContext.h"

struct DBC_ZoneList;

class CDUIZoneOpen final : public Context, public SharedContext<CDUIZoneOpen> {
    CLASS_TYPE(CDUIZoneOpen)

public:
    void InitZoneOpen(Row<DBC_ZoneList> zone);
};
