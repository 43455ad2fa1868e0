/*
 * Ties a panel's four edges to the edges of the UI camera above it. UpdateAnchor passes on the
 * stored offsets unless the component is switched off, and Update_PanelAnchorToParentCamera finds
 * the panel and the camera, keeps both for later calls, and sets the anchors.
 */
#include "ui/window/VtUIWindowAutoAnchorToCamera.h"

#include "engine/asset/Fields.h"
#include "engine/ui/Panel.h"
#include "engine/ui/UIRoot.h"

DESCRIBE(VtUIWindowAutoAnchorToCamera, Component, FIELD(UseAutoAnchorToCamera), FIELD(Normal_Anchor_Absolute))

void VtUIWindowAutoAnchorToCamera::UpdateAnchor() {
    const glm::vec4& distance = Normal_Anchor_Absolute;
    if (UseAutoAnchorToCamera) Update_PanelAnchorToParentCamera(distance.x, distance.y, distance.z, distance.w);
}

bool VtUIWindowAutoAnchorToCamera::Update_PanelAnchorToParentCamera(float x, float y, float z, float w) {
    if (!mBasePanel) mBasePanel = Get<Panel>();
    // Looks for the camera again if the window has moved out from below the old one.
    if (!mTargetCamera || !GetNode().IsBelow(mTargetCamera->GetNode())) mTargetCamera = GetAbove<UICamera>();
    // A panel without clipping has no region that could be anchored.
    if (mBasePanel && mBasePanel->GetClipping() == PanelClipping::None)
        mBasePanel->SetClipping(PanelClipping::ConstrainButDontClip);
    if (!mTargetCamera) return false;
    if (!mBasePanel) return true;
    // Rounds down to whole pixels, also below zero: 10.7 becomes 10, and -0.5 becomes -1.
    const glm::ivec4 distance = glm::floor(glm::vec4(x, y, z, w));
    Node& camera = mTargetCamera->GetNode();
    mBasePanel->left = {camera, 0, distance.x};
    mBasePanel->right = {camera, 1, distance.y};
    mBasePanel->bottom = {camera, 0, distance.z};
    mBasePanel->top = {camera, 1, distance.w};
    // Must follow all four assignments, so that it works with the complete set of anchors.
    mBasePanel->UpdateAnchors();
    mBasePanel->UpdateAnchorsByVtUIWindow();
    return true;
}
