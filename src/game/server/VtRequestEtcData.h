// Loads the stored values (VtNetworkEtcData) at login, passes them to their features, and cleans them up later.
#pragma once

#include "engine/scene/Routine.h"
#include "generated/enums/eEtcDataType.h"

namespace VtRequestEtcData {

// Loads and distributes all values, and then the villagers' goods. The start of play waits for it.
Routine _RequestEtcData_Login();

}  // namespace VtRequestEtcData

namespace VtRequest {

// The first two remove values from the server: the times of invitations that may be sent again, and the guide book's
// "new" marks. The third stores the device's options there.
Routine _RemoveEtcData_FriendInfo();
Routine _RemoveEtcData_NPCBookTag();
Routine _SetEtcData_GameOption();

}  // namespace VtRequest

namespace VtUtil {

// Whether a messenger friend may be invited or woken up again.
bool IsPossibleInviteFriend(const std::string& uuid);
bool IsPossibleWakeUpFriend(const std::string& uuid);

}  // namespace VtUtil
