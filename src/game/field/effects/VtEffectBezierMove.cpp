/*
 * Computes the four points of a cubic curve and hands them to a tween that moves the looping
 * effect's node. InitPos has to run before Begin, which passes the points on as they are then.
 */
#include "game/field/effects/VtEffectBezierMove.h"

#include "game/field/effects/VtEffectControl.h"
#include "ui/tween/VtUITweenBezierMove.h"

void VtEffectBezierMove::Replace(Ref<VtEffectControl>& slot, VtEffectControl* effect) {
    // Without this test, setting the same effect again could despawn it and still keep it in the
    // slot.
    if (slot == effect) return;
    VtEffect::DeSpawnEffectCtrl(slot);
    slot = effect;
}

void VtEffectBezierMove::InitPos(glm::vec3 from, glm::vec3 to, float control0_Pos, float control0_Height,
                                 float control1_Pos, float control1_Height, bool depthIsZero) {
    if (depthIsZero) from.z = to.z = 0;
    const glm::vec3 way = to - from;
    glm::vec3 left(-way.y, way.x, 0);
    // With `from` (0, 0) and `to` (4, 0), `left` is (0, 4), so a position of 0.5 and a height of
    // 0.25 give the point (2, 1). The test avoids dividing by zero.
    if (const float length = glm::length(left); length > 0) left *= glm::length(way) / length;
    startPos = from;
    middlePos0 = from + way * std::clamp(control0_Pos, 0.0f, 1.0f) + left * control0_Height;
    middlePos1 = from + way * std::clamp(control1_Pos, 0.0f, 1.0f) + left * control1_Height;
    endPos = to;
}

VtUITweenBezierMove* VtEffectBezierMove::Begin(float duration) {
    if (!m_fmLoop) return nullptr;
    return &VtUITweenBezierMove::Begin(m_fmLoop->GetNode(), duration, startPos, middlePos0, middlePos1, endPos,
                                       VtUITweenBezierMove::ePosType::ToUI);
}

void VtEffectBezierMove::DespawnAllEffect() {
    for (Ref<VtEffectControl>* slot : {&m_fmStart, &m_fmLoop, &m_fmEnd}) VtEffect::DeSpawnEffectCtrl(*slot, false);
}
