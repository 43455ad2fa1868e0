// Loads, stores and removes the values that features keep on the server (VtNetworkEtcData).
#pragma once

#include "engine/scene/Routine.h"
#include "generated/enums/eEtcDataType.h"

namespace VtRequestEtcData {

// Fills VtNetworkEtcData from the server, then loads the goods of the villagers' shop. Play starts only afterwards.
Routine _RequestEtcData_Login();

}  // namespace VtRequestEtcData

namespace VtRequest {

// Removes expired records from the server. Each record says when the player last invited or reminded a friend. The
// player can't invite or remind the same friend again until the record expires.
Routine _RemoveEtcData_FriendInfo();
// Removes the guide book's "new" marks from the server.
Routine _RemoveEtcData_NPCBookTag();
// Stores the device's options on the server.
Routine _SetEtcData_GameOption();

}  // namespace VtRequest

namespace VtUtil {

// Whether the player may invite a messenger friend now, or remind a friend who has stopped playing.
bool IsPossibleInviteFriend(const std::string& uuid);
bool IsPossibleWakeUpFriend(const std::string& uuid);

}  // namespace VtUtil
