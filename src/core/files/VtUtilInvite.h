// The cool-down of messenger invitations, stored on the device in the developer mode.
#pragma once

#include <string>

namespace VtUtil {

// Records an invitation sent now. isOneDay shortens the cool-down to a day, for a refused invitation. False if the
// friend is already recorded.
bool AddLocalInviteInfo(const std::string& friendId, bool isOneDay);
// Whether the friend may be invited: no invitation is recorded, or the cool-down is over. An expired record is removed.
bool IsPossibleLocalInvite(const std::string& friendId);

}  // namespace VtUtil
