// Makes a window higher if a list in it has more to show and the screen has room. The component belongs on the node of
// the window's body. While the window is open, it never shrinks. It grows downwards first, so that what stands at its
// top stays there.
#pragma once

#include "engine/scene/Component.h"

class UIWidget;
class VtUILayoutScrollView;

class VtUIWindowHeight final : public Component {
    CLASS_TYPE(VtUIWindowHeight)

public:
    // How much more free space is below and above the window's body than on the smallest screen.
    int32_t GetFreeBelow() const { return freeBelow; }
    int32_t GetFreeAbove() const { return freeAbove; }

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnLateFrame() override;

private:
    void Apply();

    Ref<UIWidget> body;
    int32_t below = 0, above = 0;                  // the layout's distances from the screen's edges
    std::vector<Ref<VtUILayoutScrollView>> lists;  // the window's lists that grow with its body
    int32_t wanted = 0, height = 0;
    float secondsOpen = 0;
    int32_t freeBelow = 0, freeAbove = 0;
};

// Keeps its widget exactly over another window. Guides use it for notes that explain a window: a note pinned to the
// widget's edges keeps its place on the window, however high the screen is.
class VtUIWindowOverlay final : public Component {
    CLASS_TYPE(VtUIWindowOverlay)

public:
    std::string windowName;  // in the window table

protected:
    void OnEnabled() override { Follow(); }
    void OnLateFrame() override { Follow(); }

private:
    void Follow();
};
