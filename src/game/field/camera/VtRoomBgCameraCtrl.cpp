#include "game/field/camera/VtRoomBgCameraCtrl.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(VtRoomBgCameraCtrl, Component)

void VtRoomBgCameraCtrl::SetVelmoraField() { NotBuilt(); }

void VtRoomBgCameraCtrl::SetRoomField() { NotBuilt(); }
