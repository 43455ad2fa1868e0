// The root of the UI. It scales the UI to the screen. A unit is one pixel of the design resolution. By default, the
// whole design area is visible. A wider screen shows more at the sides. A taller screen shows more at the top and the
// bottom.
#pragma once

#include "engine/gfx/Camera.h"
#include "engine/scene/Component.h"

class UIRoot final : public Component {
    CLASS_TYPE(UIRoot)

public:
    int32_t manualWidth = 720;
    int32_t manualHeight = 1280;
    bool fitWidth = true;   // even a narrow screen shows the whole manualWidth
    bool fitHeight = true;  // keeps the whole manualHeight visible on wide screens

    int GetManualHeight() const { return manualHeight; }
    // The screen's height in units, and the units per pixel.
    int GetActiveHeight() const;
    float GetPixelSize() const;
    // Gets the two heights of a node's UIRoot. If the node has no UIRoot, returns false and changes nothing.
    static bool GetUIRootHeightInfo(const Node* object, float& manualHeight, float& activeHeight);
    static UIRoot* FindAbove(const Node& object);

    // Adapts the scale to the size of the screen. UpdateAll does it in every frame.
    void UpdateScale();
    static void UpdateAll();

protected:
    void OnEnabled() override;
    void OnDisabled() override;
};

// Sends touches to the objects that the node's Camera shows. If `inWorld` is set, the nearest object gets the touch,
// otherwise the topmost widget. If the node has no Camera, UICamera adds one for the UI.
class UICamera final : public Component {
    CLASS_TYPE(UICamera)

public:
    bool takesTouches = true;
    bool inWorld = false;
    uint32_t touchLayers = 0xFFFFFFFF;  // the layers that take touches, if the camera also shows them
    // How many pixels the mouse or a finger must move to start a drag. The distance for fingers is meant for screens
    // whose shorter side has 720 pixels. On other screens, it is scaled.
    float mouseDragThreshold = 8, fingerDragThreshold = 16;
    float longPressSeconds = 0.5f;

    Camera& GetCamera() const { return *camera; }
    // The running cameras, frontmost first.
    static const std::vector<UICamera*>& GetAll();
    // The frontmost UICamera that shows a layer, or null.
    static UICamera* FindForLayer(int layer);

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    Ref<Camera> camera;
};
