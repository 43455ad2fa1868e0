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
    Ref<VtFieldActionCtrl> mActionCtrl;  // by default the first one in the area's child nodes
    bool mUseMoveAction = false;         // first moves the character to mActionCtrl, if its MoveType is Instant

private:
    void OnCreated() override;
};

// Marks objects in templates, and does nothing else.
class VtFieldTouchHandler final : public Component {
    CLASS_TYPE(VtFieldTouchHandler)
};
