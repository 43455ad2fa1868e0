// The requests that take the player to another field of a home, into a room and out of it. Every such move is a
// VtFieldChange. Other requests in this file buy the villa, and choose the car that drives there.
#pragma once

#include "data/store/Row.h"
#include "engine/scene/Routine.h"
#include "generated/enums/Ref_FieldGroup.h"

class CDHome;
struct DBC_FieldList;
struct DBC_ShopGoods;

namespace VtRequest {

// Takes the player home, to the field on which logins start. If `group` is given, goes to that group's field instead,
// and later logins start there, too.
Routine _GoToVelmora(Ref_FieldGroup group = Ref_FieldGroup::Max);
// Goes to another main field of the same home. If this is the player's own home, later logins start on that field.
Routine _Field_Visit(int32_t fieldUniqueKey);
// Asks the player whether to go to another main field of this home. Does nothing if the player is already there.
void AskToDrive(const CDHome& home, Ref_FieldGroup target);
Routine _Room_Visit(int32_t roomUniqueKey);
// Returns from a room to the main field that the room belongs to. If errorClientKey isn't 0, then lifts the object with
// this key, so that the player can move it.
Routine _Room_Leave(int64_t errorClientKey);

// Fit the camera to the field that was just loaded. Room_CameraInit also shows or hides the backdrop of rooms.
void FieldCameraInit();
void Room_CameraInit();

Routine _MainField_Buy(Row<DBC_ShopGoods> goods, Row<DBC_FieldList> field);
// Chooses which of the player's cars stands on the parking spot.
Routine _ParkingObjectChange(int64_t objectUniqueKey);

}  // namespace VtRequest
