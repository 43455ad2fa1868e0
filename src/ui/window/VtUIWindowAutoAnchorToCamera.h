// Anchors a window's panel to the edges of the UI camera, so that the panel always fills the visible area.
#pragma once

#include "engine/scene/Component.h"

class Panel;
class UICamera;

class VtUIWindowAutoAnchorToCamera final : public Component {
    CLASS_TYPE(VtUIWindowAutoAnchorToCamera)

public:
    bool UseAutoAnchorToCamera = true;
    glm::vec4 Normal_Anchor_Absolute{0};  // x shift of the left and right edge, y shift of the bottom and top edge

    void UpdateAnchor();
    // Anchors the panel at these offsets from the camera's edges. Returns false if there is no camera above the node.
    bool Update_PanelAnchorToParentCamera(float x, float y, float z, float w);

protected:
    void OnFirstFrame() override { UpdateAnchor(); }

private:
    Ref<Panel> mBasePanel;
    Ref<UICamera> mTargetCamera;
};
