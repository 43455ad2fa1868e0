// A button that changes the field's view mode. The carpet mode makes the furniture transparent, and the flat mode
// shows tiles instead of furniture. The button is visible in the edit mode, and whenever the view mode isn't normal.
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

    // Gives the button the look of a view mode.
    void SetSubsState(eVtUISubState state);
    // Makes the button show the field's current view mode.
    void CheckCurrentViewMode();
    // Applies the field's view mode to all of its objects again.
    void SetViewMode();
    void OnButton_NextViewMode();

    Ref<VtUISubState> SubState;
    Ref<Node> Switch;

private:
    static inline Ref<VtUIWindowViewmode> instance;
};
