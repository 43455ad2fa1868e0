// Hides its node on the next touch beside it, or on the back key: for hints, small menus and balloons. A window closes,
// an attached template plays its hide animation, and anything else is deactivated.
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
    // All but the one that holds the pressed object.
    static void Hide(const Node* pressed);

    static inline std::vector<Ref<VtUITouchHider>> msTouchHiderList;
};
