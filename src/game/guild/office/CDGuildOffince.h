// The guild's office: its profile, level and members.
#pragma once

#include "engine/bind/Context.h"
#include "game/player/SharedContext.h"

class CDGuildOffince final : public Context, public SharedContext<CDGuildOffince> {
    CLASS_TYPE(CDGuildOffince)

public:
    OBSERVABLE(int32_t, GuildLevel, 0)
    OBSERVABLE(int64_t, EditTime, 0)                          // when the guild's field was last saved; a save names it
    OBSERVABLE_AS(Text, GuildMarkURL, GuildMarkProperty, "")  // the address of the guild's mark
};
