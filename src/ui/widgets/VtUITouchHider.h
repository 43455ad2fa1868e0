// Hides its object with the next touch of the player, wherever that is, or with the back key: hints, small menus,
// balloons. A window closes, an attached template goes with its animation, anything else is switched off.
#pragma once

#include "engine/scene/Component.h"

class VtUITouchHider final : public Component {
    CLASS_TYPE(VtUITouchHider)

public:
    static void HideAll();

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    static inline std::vector<Ref<VtUITouchHider>> msTouchHiderList;
};
