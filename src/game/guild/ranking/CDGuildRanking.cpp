/*
 * Works out the season from the current month at each call, and stores nothing.
 */
#include "game/guild/ranking/CDGuildRanking.h"

#include "core/state/VtNetworkState.h"

DESCRIBE_EMPTY(CDGuildRanking, Context)

Date CDGuildRanking::SeasonStartTime() {
    const Date now = VtTimeSystem::Now();
    return Date(now.Year(), now.Month(), 1);
}

Date CDGuildRanking::SeasonEndTime() {
    const Date start = SeasonStartTime();
    // For June, 1 July minus a day and a second is 29 June, 23:59:59.
    return Date(start.Year(), start.Month() + 1, 1) - std::chrono::days(1) - std::chrono::seconds(1);
}

bool CDGuildRanking::isWaitingRewardTime() {
    const Date now = VtNetworkState::CalculateServerLocalNow();
    return SeasonEndTime() <= now && now <= SeasonEndTime() + std::chrono::hours(1);
}
