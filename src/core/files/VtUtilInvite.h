// The cool-down of messenger invitations, stored on the device in the developer mode.
#pragma once

#include <string>

namespace VtUtil {

// Records an invitation sent now. isOneDay, used after a refusal, shortens the cool-down to a day. False if the friend
// is already recorded.
bool AddLocalInviteInfo(const std::string& friendId, bool isOneDay);
// Whether the friend has no record or an expired one, which is then removed.
bool IsPossibleLocalInvite(const std::string& friendId);

}  // namespace VtUtil
