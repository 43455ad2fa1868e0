// Switches how the field is drawn: with everything, with the carpets alone, or flat. A special view stays after
// decorating, and so does its button; otherwise the button is there only while the player decorates.
#pragma once

#include "ui/window/VtUIWindow.h"

enum class eVtUISubState : int32_t;

class VtUIWindowViewmode final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowViewmode)

public:
    // The window; null until it has been made.
    static VtUIWindowViewmode* Get() { return instance.Get(); }

    void OnAwakeUI() override;
    void OnShowActionFinish() override;
    void OnUpdateUI() override;

    // Switches to a look, unless it is already shown.
    void SetSubsState(eVtUISubState state);
    // Switches to the look of the field's view mode.
    void CheckCurrentViewMode();
    // Applies the field's view mode to all of its objects again.
    void SetViewMode();
    void OnButton_NextViewMode();

    Ref<VtUISubState> SubState;
    Ref<Node> Switch;

private:
    static inline Ref<VtUIWindowViewmode> instance;
};
