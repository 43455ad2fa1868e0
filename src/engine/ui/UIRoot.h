// The top of the interface: gives it the same size on every screen. Below it a unit is a pixel of the screen that the
// layouts are made for, and the whole of that screen is always seen; other shapes see more at two sides.
#pragma once

#include "engine/gfx/Camera.h"
#include "engine/scene/Component.h"

class UIRoot final : public Component {
    CLASS_TYPE(UIRoot)

public:
    int32_t manualWidth = 720;
    int32_t manualHeight = 1280;
    bool fitWidth = true;   // more height where the screen is narrower
    bool fitHeight = true;  // more width where it is wider

    int GetManualHeight() const { return manualHeight; }
    // How many units the screen is high, and how many a pixel is.
    int GetActiveHeight() const;
    float GetPixelSize() const;
    // The heights of the root above an object; false, and both stay as they are, without one.
    static bool GetUIRootHeightInfo(const Node* object, float& manualHeight, float& activeHeight);
    static UIRoot* FindAbove(const Node& object);

    // Follows the size of the screen. Part of every frame.
    void UpdateScale();
    static void UpdateAll();

protected:
    void OnEnabled() override;
    void OnDisabled() override;
};

// Makes a camera take touches: what it sees under a finger hears of it. For the camera of an interface the topmost
// widget counts, for one in the world the nearest object. Stands beside a Camera, and makes one that fits a UIRoot
// where there is none.
class UICamera final : public Component {
    CLASS_TYPE(UICamera)

public:
    bool takesTouches = true;
    bool inWorld = false;
    uint32_t touchLayers = 0xFFFFFFFF;  // of those that the camera shows
    // How far a pointer moves before it drags: pixels for the mouse; for fingers, those of a screen 1280 pixels high.
    float mouseDragThreshold = 4, fingerDragThreshold = 16;
    float longPressSeconds = 0.5f;

    Camera& GetCamera() const { return *camera; }
    // Those that are running, the one that draws last first.
    static const std::vector<UICamera*>& GetAll();
    // The first whose camera shows a layer, or null.
    static UICamera* FindForLayer(int layer);

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    Ref<Camera> camera;
};
