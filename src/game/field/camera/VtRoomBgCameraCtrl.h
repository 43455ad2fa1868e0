// The camera that draws the backdrop behind a room.
#pragma once

#include "core/Singleton.h"

class VtRoomBgCameraCtrl final : public VtSingleton<VtRoomBgCameraCtrl> {
    CLASS_TYPE(VtRoomBgCameraCtrl)

public:
    // The home field has no backdrop; a room has one.
    void SetVelmoraField();
    void SetRoomField();
};
