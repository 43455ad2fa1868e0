// The guilds that the join window lists: those that the server recommends, or that the last search has found.
#pragma once

#include "engine/bind/Context.h"
#include "game/player/SharedContext.h"
#include "generated/net/guild.h"

class CDGuildJoin final : public Context, public SharedContext<CDGuildJoin> {
    CLASS_TYPE(CDGuildJoin)

public:
    // These functions request a list of guilds from the server. The join window shows the list when it arrives.
    void RecommendGuild();
    void _GetSearchGuild(const std::string& searchString);

    // Stores the guilds, each of them once. If the player has applied to a guild, the server lists this guild first,
    // and may list it again further down.
    void SetRecommendGuildList(const List<GuildProfile>& guilds);
    // If nothing was found, tells the player so and keeps the old list.
    void SetBySearchGuildList(const List<GuildProfile>& guilds);
    void SetGuildList(const List<GuildProfile>& guilds);
    void RemoveGuild(const Text& guildId) {
        std::erase_if(m_guildList, [&](const GuildProfile& guild) { return guild.id == guildId; });
    }

    const std::string& searchString() const { return m_searchString; }
    const List<GuildProfile>& GetGuildList() const { return m_guildList; }

private:
    std::string m_searchString;
    List<GuildProfile> m_guildList;
};
