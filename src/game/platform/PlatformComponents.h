// Two small components: a window about permissions, and a component that keeps its object when the scene changes.
#pragma once

#include "engine/device/Device.h"
#include "ui/window/VtUIWindow.h"

ENUM_TYPE(DevicePlatform)

// The window that explains which permissions the game needs.
class VtUIWindowPermissionPopup final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowPermissionPopup)

public:
    void OnButton_Ok() { CloseWindow(); }
};

// Keeps its object when another scene is loaded, but only on devices of the chosen platform.
class VtKeepAcrossScenesByPlatform final : public Component {
    CLASS_TYPE(VtKeepAcrossScenesByPlatform)

public:
    DevicePlatform platform = DevicePlatform::Desktop;

protected:
    void OnCreated() override;
};
