#include "ui/widgets/VtUITouchHider.h"

#include "core/scene/VtGameLayer.h"
#include "engine/asset/Messages.h"
#include "engine/ui/Touch.h"
#include "ui/tween/VtUIPanelAttachHandler.h"
#include "ui/widgets/VtUIHostWindow.h"

DESCRIBE_EMPTY(VtUITouchHider, Component)

void VtUITouchHider::OnEnabled() {
    Touch::OnNewPress().AddOnce(&VtUITouchHider::OnNewPress);
    Touch::OnAnyScroll().AddOnce(&VtUITouchHider::OnScroll);
    msTouchHiderList.push_back(this);
}

void VtUITouchHider::OnDisabled() {
    std::erase_if(msTouchHiderList, [this](const Ref<VtUITouchHider>& hider) { return !hider || hider == this; });
}

void VtUITouchHider::HideAll() { Hide(nullptr); }

// Every touch hides open hints. Only the second tap of a double tap doesn't, because it would hide a hint that the
// first tap has just opened.
void VtUITouchHider::OnNewPress() {
    if (!Touch::Current().isSecond) Hide(Touch::Current().pressed.Get());
}

// Hides hints when the mouse wheel turns. In a scrolled list, the hints would point at the wrong row.
void VtUITouchHider::OnScroll(Node& under, float) { Hide(&under); }

void VtUITouchHider::Hide(const Node* touched) {
    // Ignores touches on the lock that covers the screen during a request. The lock isn't part of a window.
    if (touched && touched->GetLayer() == VtGameLayer::UI_Common && !touched->GetAbove<VtUIHostWindow>()) return;
    for (const Ref<VtUITouchHider>& hider : std::vector(msTouchHiderList)) {  // a copy, because hiding changes the list
        if (!hider || !hider->IsEnabled() || !hider->GetNode().IsActive()) continue;
        if (touched && touched->IsBelow(hider->GetNode())) continue;
        if (VtUIHostWindow* window = hider->Get<VtUIHostWindow>())
            window->CloseWindow();
        else if (VtUIPrefabAttachRoot* attached = hider->Get<VtUIPrefabAttachRoot>())
            attached->SelfDisable();
        else
            hider->GetNode().SetActive(false);
    }
}
