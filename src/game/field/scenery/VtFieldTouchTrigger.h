// An invisible area of a field's template that starts an action when it is tapped.
#pragma once

#include "game/field/grid/VtFieldDepthChecker.h"

class VtFieldActionCtrl;

class VtFieldTouchTrigger final : public VtFieldDepthChecker {
    CLASS_TYPE(VtFieldTouchTrigger)

public:
    eLayerKind GetRoomLayerKind() override { return eLayerKind::TouchTrigger; }
    bool OnReleaseObject(bool isCancel) override;

    // The .template file sets these members.
    Ref<VtFieldActionCtrl> mActionCtrl;  // by default the first one below this node
    bool mUseMoveAction = false;         // if true, an Instant action first moves the character to mActionCtrl

private:
    void OnCreated() override;
};

// This component does nothing. It exists because templates may contain it.
class VtFieldTouchHandler final : public Component {
    CLASS_TYPE(VtFieldTouchHandler)
};
