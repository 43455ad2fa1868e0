// The part of VtUIWindow that attaches the window to a camera and keeps it within the camera's view.
#include "engine/gfx/Camera.h"
#include "engine/ui/UIRect.h"
#include "engine/ui/WidgetSpace.h"
#include "ui/window/VtUIWindow.h"
#include "ui/window/VtUIWindowAutoAnchorToCamera.h"

void VtUIWindow::AttachToCamera(Camera* targetCamera) {
    Node& node = GetNode();
    // Without a camera, the window keeps its parent and its transform, but the anchors below are
    // still updated.
    if (targetCamera) {
        node.SetParent(&targetCamera->GetNode(), false);
        node.SetLocalPosition({0, 0, 0});
        node.SetLocalScale({1, 1, 1});
        node.SetLocalRotation({1, 0, 0, 0});
    }
    // The anchors come after the move, so that they are worked out from the new parent.
    if (VtUIWindowAutoAnchorToCamera* anchor = Get<VtUIWindowAutoAnchorToCamera>()) anchor->UpdateAnchor();
    for (UIRect* rect : node.GetAllBelow<UIRect>()) rect->UpdateAnchorsByVtUIWindow();
}

Camera* VtUIWindow::BaseCamera() const {
    // Searches the parents on the first call and keeps the camera. A search that finds nothing is
    // repeated on the next call.
    if (!mBaseCamera) mBaseCamera = GetAbove<Camera>();
    return mBaseCamera.Get();
}

void VtUIWindow::SetRestrictInCamera() { SetRestrictInCamera(GetNode(), true); }

void VtUIWindow::SetRestrictInCamera(Node& targetTrans, bool ignoreRoot) {
    // The bounds are in the part's own space, so their corners are converted to world space before
    // the comparison with the view. A part without content stays where it is.
    const Bounds content = WidgetSpace::BoundsBelow(targetTrans, ignoreRoot);
    if (!content.IsEmpty())
        MoveIntoView(targetTrans, Between(targetTrans.ToWorld(content.min), targetTrans.ToWorld(content.max)));
}

void VtUIWindow::MoveIntoView(Node& part, const Rect& area) const {
    const Camera* camera = BaseCamera();
    if (!camera) return;
    const Rect view = Between(camera->ViewportToWorld({0, 0, 0}), camera->ViewportToWorld({1, 1, 0}));
    const glm::vec2 offset = WidgetSpace::OffsetInto(view, area);
    // The offset has only x and y, so the part keeps its depth.
    if (offset != glm::vec2(0)) part.SetPosition(part.GetPosition() + glm::vec3(offset, 0));
}

Rect VtUIWindow::Between(const glm::vec3& a, const glm::vec3& b) {
    // Sorts the corners, so that the size is never negative: (3, 1) and (1, 4) give x 1, y 1,
    // width 2 and height 3.
    const glm::vec2 low = glm::min(glm::vec2(a), glm::vec2(b)), high = glm::max(glm::vec2(a), glm::vec2(b));
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}
