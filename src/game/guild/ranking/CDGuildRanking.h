// The monthly season of the guild ranking, and the entries of the ranking of a guild's members.
#pragma once

#include "game/pet/expedition/CDSeasonTimer.h"
#include "game/player/SharedContext.h"
#include "generated/net/guild.h"

struct GuildMemberRank {
    GuildMember memberInfo;
    int32_t rank = 0;
};

class CDGuildRanking final : public Context, public SharedContext<CDGuildRanking> {
    CLASS_TYPE(CDGuildRanking)

public:
    // A season begins on the first of the month, and ends one day before the month ends, in the device's time. Then the
    // ranks are counted for an hour.
    static Date SeasonStartTime();
    static Date SeasonEndTime();
    static bool isWaitingRewardTime();
    int32_t getWaitingRemainSeconds() const { return int32_t(m_rewardWaitingTimer.RealRemainSeconds()); }

    CDSeasonTimer m_seasonTimer, m_rewardWaitingTimer;
};
