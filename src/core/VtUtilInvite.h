// When the player may invite a friend of the messenger again, as the device remembers it in the developer mode.
#pragma once

#include <string>

namespace VtUtil {

// Notes an invitation that was sent now or, after a refusal, one that holds for a day only. False for a friend who is
// noted.
bool AddLocalInviteInfo(const std::string& friendId, bool isOneDay);
// Whether nothing is noted, or long enough ago; then it is forgotten.
bool IsPossibleLocalInvite(const std::string& friendId);

}  // namespace VtUtil
