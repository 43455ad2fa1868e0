// Makes a window taller if one of its lists doesn't fit and the screen has room. Put this component on the node of the
// window's body. An open window never shrinks. It grows upwards only when there is no more room below.
#pragma once

#include "engine/scene/Component.h"

class UIWidget;
class VtUILayoutScrollView;

class VtUIWindowHeight final : public Component {
    CLASS_TYPE(VtUIWindowHeight)

public:
    // The space below and above the window's body, not counting the margins that the layout sets.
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

// Makes a widget follow the top and bottom edges of a window. The notes that explain the window are anchored to this
// widget.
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
