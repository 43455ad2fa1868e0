// The members of the player's guild.
#pragma once

#include "engine/bind/Context.h"
#include "game/player/SharedContext.h"

struct GuildMember;

// A shared context for the player's guild; its guild name is empty text until something sets it.
class CDGuild final : public Context, public SharedContext<CDGuild> {
    CLASS_TYPE(CDGuild)

public:
    void SetNimboGuild(const List<GuildMember>& guildMembers);

    OBSERVABLE(Text, GuildName, "")
};
