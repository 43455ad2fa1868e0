// The stored texts (VtNetworkEtcData) on their way into the game: loaded and handed out at login, and cleaned up later.
#pragma once

#include "engine/scene/Routine.h"
#include "generated/enums/eEtcDataType.h"

namespace VtRequestEtcData {

// Loads everything and hands it out. The flag is set once that is over, whether it went well or not.
Routine _RequestEtcData_Login();
inline bool IsRequestEtcData_Login = false;

}  // namespace VtRequestEtcData

namespace VtRequest {

// Stored times that have run out, as the checks below found them. The friend list empties this when it loads.
struct ExpiredFriend {
    eEtcDataType type;
    std::string uuid;
};
inline std::vector<ExpiredFriend> RemoveFriendIds;

// Removes those from the server; every page of the guide book that was ever new; and stores the device's options.
Routine _RemoveEtcData_FriendInfo();
Routine _RemoveEtcData_NPCBookTag();
Routine _SetEtcData_GameOption();

}  // namespace VtRequest

namespace VtUtil {

// Whether a friend of the messenger may be invited, or woken up, again. A time that has run out is noted above.
bool IsPossibleInviteFriend(const std::string& uuid);
bool IsPossibleWakeUpFriend(const std::string& uuid);

}  // namespace VtUtil
