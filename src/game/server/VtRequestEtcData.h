// Loads the values that features keep on the server (VtNetworkEtcData), passes them on at login, and cleans them up
// later.
#pragma once

#include "engine/scene/Routine.h"
#include "generated/enums/eEtcDataType.h"

namespace VtRequestEtcData {

// Loads what features keep on the server, and then the goods of the villagers' shop. The start of play waits for it.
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

// Whether the player may again invite a messenger friend, or remind one who has stopped playing.
bool IsPossibleInviteFriend(const std::string& uuid);
bool IsPossibleWakeUpFriend(const std::string& uuid);

}  // namespace VtUtil
