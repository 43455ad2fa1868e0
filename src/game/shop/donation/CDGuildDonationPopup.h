// What the guild's members have contributed, as the list of donations shows it.
#pragma once

#include "game/player/SharedContext.h"
#include "generated/net/guild.h"

class CDGuildDonationPopup final : public SharedContext<CDGuildDonationPopup> {
public:
    // The player comes first, then the master, then those who have contributed most today.
    void SetGuildDonationData(const List<GuildMember>& members);

    List<GuildMember> NimboGuildInfo;
};
