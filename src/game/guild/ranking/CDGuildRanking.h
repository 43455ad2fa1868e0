// The monthly season of the guild ranking, and a member's rank within the guild.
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
    // A season lasts from the first to the second-to-last day of the month, in the device's time.
    static Date SeasonStartTime();
    static Date SeasonEndTime();
    // Whether the ranks are still being worked out, in the hour after the season.
    static bool isWaitingRewardTime();
    int32_t getWaitingRemainSeconds() const { return int32_t(m_rewardWaitingTimer.RealRemainSeconds()); }

    CDSeasonTimer m_seasonTimer, m_rewardWaitingTimer;
};
