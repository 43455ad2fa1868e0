// Hides its node on the next touch or turn of the wheel beside it, or on the back key: for hints, small menus and
// balloons. A window closes, an attached template plays its hide animation, and anything else is deactivated.
#pragma once

#include "engine/scene/Component.h"

class VtUITouchHider final : public Component {
    CLASS_TYPE(VtUITouchHider)

public:
    static void HideAll();
    static bool IsAnyShown() { return !msTouchHiderList.empty(); }

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    static void OnNewPress();
    static void OnScroll(Node& under, float amount);
    // Hides the nodes of all touch hiders, except the one that holds the touched object.
    static void Hide(const Node* touched);

    static inline std::vector<Ref<VtUITouchHider>> msTouchHiderList;
};
