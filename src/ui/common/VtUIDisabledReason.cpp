#include "ui/common/VtUIDisabledReason.h"

#include "core/Hooks.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/UIRoot.h"
#include "generated/enums/Ref_UIString.h"
#include "ui/common/VtUIWindowToolTip.h"
#include "ui/widgets/VtTutorialState.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIDisabledReason, Component, FIELD(stringID), FIELD(onClick))

VtUIDisabledReason::VtUIDisabledReason() : stringID(Ref_UIString::Max) {}

bool VtUIDisabledReason::IsDisabled() const {
    const Button* button = Get<Button>();
    return button && !button->GetUsable();
}

void VtUIDisabledReason::OnPress(bool pressed) {
    if (pressed) wasDisabled = IsDisabled() && !Touch::Current().isSecond;
}

// Tells the player why the button is disabled. Does nothing if a tutorial has disabled the button. Tutorials disable
// all buttons but their target.
void VtUIDisabledReason::OnClick() {
    if (!wasDisabled || !IsDisabled()) return;
    if (VtTutorialState::IsStopClick && !VtTutorialState::IsTarget(GetNode().name)) return;
    Hooks::playSound("error");
    onClick();
    VtUIWindowTooltipString* tooltip = stringID == Ref_UIString::Max ? nullptr : VtUIMode::WindowTooltipString().Get();
    if (!tooltip) return;
    // Shows the text where it has room: below the button if the button is in the upper half of the screen, otherwise
    // above it.
    const UIRoot* root = UIRoot::FindAbove(GetNode());
    const bool isAtTop = root && GetNode().GetPosition().y > root->GetNode().GetPosition().y;
    tooltip->ShowTooltip(std::string(VtString::Get(stringID)), GetNode(), isAtTop ? Pivot::Bottom : Pivot::Top, true,
                         isAtTop);
}
