// Switches how the field is drawn: with everything, with the carpets alone, or flat. The button is shown while the
// player decorates, and afterwards for as long as the field isn't drawn with everything.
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

    // Gives the button the look of a view mode, unless it has that look.
    void SetSubsState(eVtUISubState state);
    // Gives the button the look of the field's current view mode.
    void CheckCurrentViewMode();
    // Applies the field's view mode to all of its objects again.
    void SetViewMode();
    void OnButton_NextViewMode();

    Ref<VtUISubState> SubState;
    Ref<Node> Switch;

private:
    static inline Ref<VtUIWindowViewmode> instance;
};
