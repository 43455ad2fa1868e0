// Celebrates an opened zone or an upgraded room, with the texts of CDUIZoneOpen.
#pragma once

#include "ui/window/VtUIWindow.h"

class VtUIWindowZoneOpenResult final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowZoneOpenResult)

public:
    // Shows the window, if its UI mode can begin now.
    void ShowZoneOpenResult();
    void OnShowAfter() override;

    // Also closes VtUIWindowZoneOpenReady.
    void OnButton_Confirm();
    void OnButton_Share();

    bool bCameraMove = false;  // a quest has opened the zone, so ShowZoneOpenResult moves the camera to the zone
};
