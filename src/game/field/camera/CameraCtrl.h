// Controls the camera that looks at the field: dragging with momentum, zooming, and following a target.
#pragma once

#include "engine/base/Geometry.h"
#include "engine/scene/Component.h"

class CameraCtrl final : public Component {
    CLASS_TYPE(CameraCtrl)

public:
    static inline Ref<CameraCtrl> instance;  // null outside the field's scene

    // Sets the camera up for the current field.
    void init();
    // Makes the grid lines of the edit mode, or sets them up again.
    void initGridMaker();

    // Follows a target for a second while zooming in, or jumps to it. A zoom of 0 is the default one.
    void FocusTarget(Node& target, float customFocusZoomFactor);
    void FocusTargetInstant(Node& target, float zoomfactor);
    bool IsContainCameraBound(const glm::vec3& pos) const { return true; }

private:
    void OnCreated() override { instance = this; }
};
