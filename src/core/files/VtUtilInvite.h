// For the developer mode: a file on the device stores the time at which each messenger friend was invited. The friend
// can't be invited again until a cool-down has passed.
#pragma once

#include <string>

namespace VtUtil {

// Records that a friend is invited now. With isOneDay, the cool-down lasts only one day. Returns false if the friend is
// already recorded.
bool AddLocalInviteInfo(const std::string& friendId, bool isOneDay);
// Whether the friend may be invited now. After an invitation, the friend can't be invited again until the cool-down is
// over. An expired record is removed.
bool IsPossibleLocalInvite(const std::string& friendId);

}  // namespace VtUtil
