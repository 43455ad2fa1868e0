// Moves an object on a Bezier curve of three or four points.
#pragma once

#include "engine/gfx/Camera.h"
#include "engine/ui/Tween.h"

class VtUITweenBezierMove final : public UITweener {
    CLASS_TYPE(VtUITweenBezierMove)

public:
    // The points are world positions (ToUI), or screen positions that are converted to world positions (ToWorld).
    enum class ePosType : int32_t { ToUI = 0, ToWorld = 1 };

    static VtUITweenBezierMove& Begin(Node& object, float duration, glm::vec2 start, glm::vec2 middle0,
                                      glm::vec2 middle1, glm::vec2 end, ePosType posType);
    static VtUITweenBezierMove& Begin(Node& object, float duration, glm::vec2 start, glm::vec2 middle, glm::vec2 end,
                                      ePosType posType);

    glm::vec2 from{0}, mid0{0}, mid1{0}, to{0};
    bool IsBezierType3 = false;  // three points; mid1 is ignored
    ePosType posType = ePosType::ToUI;

    glm::vec2 GetValue() const { return glm::vec2(GetNode().GetPosition()); }
    void SetValue(glm::vec2 value);
    void SetStartToCurrentValue() { from = GetValue(); }
    void SetEndToCurrentValue() { to = GetValue(); }

protected:
    void OnUpdate(float factor, bool isFinished) override;

private:
    Ref<Camera> mCamera;
};
using VtUITweenBezierMove_ePosType = VtUITweenBezierMove::ePosType;
ENUM_TYPE(VtUITweenBezierMove_ePosType)
