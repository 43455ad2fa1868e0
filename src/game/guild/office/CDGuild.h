// The members of the player's guild.
#pragma once

#include "engine/bind/Context.h"
#include "game/player/SharedContext.h"

class CDInventory;
struct GuildMember;

class CDGuild final : public Context, public SharedContext<CDGuild> {
    CLASS_TYPE(CDGuild)

public:
    // What the guild's stock is loaded for.
    enum class RequestItemListCommand : int32_t { None = 0, Join = 1, Inventory = 2, Edit = 3 };

    CDGuild();
    void SetNimboGuild(const List<GuildMember>& guildMembers);
    // Loads the guild's stock, and tells the command's window when it has arrived.
    void RequestItemList(RequestItemListCommand command);

    std::shared_ptr<CDInventory> guildInventory;  // never null
    OBSERVABLE(Text, GuildName, "")
};
