// Five texts for a tooltip about the hours in which villagers pay more. The current tooltip takes its texts from
// CDRequest, so these stay empty.
#pragma once

#include "engine/bind/Context.h"
#include "game/player/SharedContext.h"

class CDRequestEventTooltip final : public Context, public SharedContext<CDRequestEventTooltip> {
    CLASS_TYPE(CDRequestEventTooltip)

public:
    void InitTooltipData();

    OBSERVABLE(std::string, EventString1, "")
    OBSERVABLE(std::string, EventString2, "")
    OBSERVABLE(std::string, EventString3, "")
    OBSERVABLE(std::string, EventString4, "")
    OBSERVABLE(std::string, EventString5, "")
};
