// Requests about the food that is served in a home.
#pragma once

#include "engine/base/Containers.h"
#include "engine/scene/Routine.h"

class CDFieldObject;
class VtPlacementObject;
enum class Ref_BalloonIconType : int32_t;
struct SetPasswordFoodObject;

namespace VtRequest {

// Sends a request to eat from a plate in a friend's home. Returns false if no request is sent. For a plate without a
// lock, `password` is empty.
bool Do_Eat_Food(VtPlacementObject& plate, Ref_BalloonIconType kind, bool ignorePassword,
                 const List<int32_t>& password);

// Fetches who has eaten from the player's plates. Then opens the window of the plate with this key, unless the key is
// 0. If checkServerTimeGap is true, also calls CheckServerTimeGap.
void Do_GetFoodInfos(int64_t fieldObject_UniqueKey, bool checkServerTimeGap, double backupPacketRecvTimeGap);
// Fetches who has eaten from the player's plates, without blocking the screen.
Routine _Get_Food_News();
// Logs in again if the device's clock was changed during a pause. secondsBefore is the PacketRecvTimeGap from before
// the pause.
void CheckServerTimeGap(double secondsBefore);
// Fetches and shows who has eaten from one plate.
void Do_GetFoodInfoOne(int64_t fieldObject_UniqueKey);

// Takes a dish off the field. isEmpty says whether the dish is eaten up.
void Do_PutAwayPlate(std::shared_ptr<CDFieldObject> plate, bool isEmpty);
// Take empty plates off the field: one, or several.
void _PutAwayEmptyPlate(int64_t fieldObjectUniqueKey);
void _PutAwayEmptyPlateList(List<int64_t> fieldObjectUniqueKeys);

// Lock dishes with a password, and unlock them.
Routine SetFoodPassword(List<SetPasswordFoodObject> foodObjects);
Routine ReleaseFoodPassword(List<int64_t> fieldObjectUniqueKeys);

// The first function invites a villager to a dish. The second pays to end the wait for the next invitation.
Routine _InviteNpcFood(int32_t npcId, std::shared_ptr<CDFieldObject> plate);
Routine _BuyInviteNpcFoodCoolTime();

}  // namespace VtRequest
