// The base of windows that stay over a point of the field while the camera moves.
#pragma once

#include "ui/window/VtUIWindow.h"

class VtUIWindowFieldPos : public VtUIWindow {
    CLASS_TYPE(VtUIWindowFieldPos)

public:
    enum class eSetKind : int32_t { None = 0, WorldPos = 1, Trans = 2 };

    // Keep the window over a point of the field: targetPos + addPos, or fieldWorldPos.
    void SetPosByFieldTrans(const glm::vec3& targetPos, const glm::vec3& addPos);
    void SetPosByFieldPos(const glm::vec3& fieldWorldPos) { SetPosByFieldTrans(glm::vec3(0), fieldWorldPos); }
    virtual void UpdateTransform();

    void OnShowBefore() override;
    void OnUpdateUI() override;
    void OnHideAfter() override;

    eSetKind SetKind = eSetKind::None;
    glm::vec3 TargetPos{0}, FieldWorldPos{0};

protected:
    // Follows the camera late in the frame, since the camera may move after the window's update.
    void OnLateFrame() override { UpdateTransform(); }
};
