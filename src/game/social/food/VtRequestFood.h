// Requests about the food that is served in a home.
#pragma once

#include "engine/scene/Routine.h"

class CDFieldObject;
class VtPlacementObject;
enum class Ref_BalloonIconType : int32_t;

namespace VtRequest {

// Eats from a plate in a friend's home and closes its balloon of this kind. False when nothing is sent.
bool Do_Eat_Food(VtPlacementObject& plate, Ref_BalloonIconType kind, bool ignorePassword,
                 const List<int32_t>& password);
// Fetches who has eaten from a plate, or from all for key 0.
void Do_GetFoodInfos(int64_t fieldObject_UniqueKey, bool checkServerTimeGap, double backupPacketRecvTimeGap);
// Fetches the same for one plate, and shows it.
void Do_GetFoodInfoOne(int64_t fieldObject_UniqueKey);
// Takes a dish off the field, eaten up or not.
void Do_PutAwayPlate(std::shared_ptr<CDFieldObject> plate, bool isEmpty);
// Invites a villager to a dish; and pays to end the wait for the next invitation.
Routine _InviteNpcFood(int32_t npcId, std::shared_ptr<CDFieldObject> plate);
Routine _BuyInviteNpcFoodCoolTime();

}  // namespace VtRequest
