// Hides a hint or a small menu when the player touches or scrolls something else, or presses the back key.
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
    // Hides the nodes of all touch hiders, except a node that contains `touched`.
    static void Hide(const Node* touched);

    static inline std::vector<Ref<VtUITouchHider>> msTouchHiderList;
};
