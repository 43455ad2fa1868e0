/*
 * Places a node on a two-dimensional Bezier curve. Begin stores the points, and OnUpdate turns the
 * tween's factor into a point that SetValue writes to the node, for ToWorld through the camera's
 * screen conversion.
 */
#include "ui/tween/VtUITweenBezierMove.h"

#include "core/math/VtUtilCurve.h"
#include "engine/asset/Fields.h"
#include "engine/ui/UIRoot.h"
#include "ui/tween/VtUITweenValues.h"

ENUM_VALUES(VtUITweenBezierMove_ePosType, {"ToUI", 0}, {"ToWorld", 1})
DESCRIBE(VtUITweenBezierMove, UITweener, FIELD(from), FIELD(mid0), FIELD(mid1), FIELD(to), FIELD(IsBezierType3),
         FIELD(posType))

VtUITweenBezierMove& VtUITweenBezierMove::Begin(Node& object, float duration, glm::vec2 start, glm::vec2 middle0,
                                                glm::vec2 middle1, glm::vec2 end, ePosType posType) {
    VtUITweenBezierMove& tween = UITweener::Begin<VtUITweenBezierMove>(object, duration);
    tween.posType = posType;
    tween.from = start;
    tween.mid0 = middle0;
    tween.mid1 = middle1;
    tween.to = end;
    tween.IsBezierType3 = false;
    FinishIfShort(tween);
    return tween;
}

VtUITweenBezierMove& VtUITweenBezierMove::Begin(Node& object, float duration, glm::vec2 start, glm::vec2 middle,
                                                glm::vec2 end, ePosType posType) {
    // Passing `middle` twice isn't enough, because the four-point curve bends further: from 0 over
    // 1 to 0 it gives 0.75 at factor 0.5, and the three-point curve gives 0.5.
    VtUITweenBezierMove& tween = Begin(object, duration, start, middle, middle, end, posType);
    tween.IsBezierType3 = true;
    return tween;
}

void VtUITweenBezierMove::SetValue(glm::vec2 value) {
    // Looked up on first use and then kept: a UICamera above the node, or else the one for its
    // layer.
    if (!mCamera && posType == ePosType::ToWorld) {
        UICamera* camera = GetAbove<UICamera>();
        if (!camera) camera = UICamera::FindForLayer(GetNode().GetLayer());
        if (camera) mCamera = camera->GetCamera();
    }
    const glm::vec3 point(value, 0);
    // Without a camera, the screen point is used unconverted.
    GetNode().SetPosition(posType == ePosType::ToWorld && mCamera ? mCamera->ScreenToWorld(point) : point);
}

void VtUITweenBezierMove::OnUpdate(float factor, bool) {
    SetValue(IsBezierType3 ? VtUtil::ComputeBezier3(from, mid0, to, factor)
                           : VtUtil::ComputeBezier4(from, mid0, mid1, to, factor));
}
