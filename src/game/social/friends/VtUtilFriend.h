// Queries about other players: who has blocked whom, and when somebody last played or visited.
#pragma once

#include <cstdint>
#include <string>

namespace VtUtil {

// Whether the player has blocked this other player, or the other way round.
bool IsBlockOrBlocker(const std::string& playerId);
// Whether the player may see somebody's profile. If one of the two has blocked the other, shows a message and returns
// false.
bool MayOpenProfile(const std::string& playerId);

// Whether somebody has played in the last USER_SLEEPING_TIME_DAY days. If not, they count as "sleeping".
bool HasPlayedLately(int64_t lastLoginTime);
// The days since a visit, or 0 if there was none. A day begins at the daily reset.
int32_t CountDaysSince(int64_t visitTime);
// Returns "Visited today", "d ago" or "Long ago". To show "3d ago", the caller adds the "3".
std::string GetLastVisitText(int32_t days);

}  // namespace VtUtil
