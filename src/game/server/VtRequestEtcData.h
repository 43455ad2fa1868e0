// Loads the stored values (VtNetworkEtcData) at login, passes them to their features, and cleans them up later.
#pragma once

#include "engine/scene/Routine.h"
#include "generated/enums/eEtcDataType.h"

namespace VtRequestEtcData {

// Loads and distributes all values. The flag is set when it ends, successfully or not.
Routine _RequestEtcData_Login();
inline bool IsRequestEtcData_Login = false;

}  // namespace VtRequestEtcData

namespace VtRequest {

// The expired times that the checks below have found. The friend list empties this when it loads.
struct ExpiredFriend {
    eEtcDataType type;
    std::string uuid;
};
inline std::vector<ExpiredFriend> RemoveFriendIds;

// Remove those from the server, remove the guide book's "new" marks, and store the device's options.
Routine _RemoveEtcData_FriendInfo();
Routine _RemoveEtcData_NPCBookTag();
Routine _SetEtcData_GameOption();

}  // namespace VtRequest

namespace VtUtil {

// Whether a messenger friend may be invited or woken up again. An expired time is added to the list above.
bool IsPossibleInviteFriend(const std::string& uuid);
bool IsPossibleWakeUpFriend(const std::string& uuid);

}  // namespace VtUtil
