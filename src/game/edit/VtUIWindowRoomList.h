// The list of the rooms that the player owns or can buy.
#pragma once

#include "ui/window/VtUIWindow.h"

class VtUIWindowRoomList final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowRoomList)

public:
    void RefreshHavInfos();
};
