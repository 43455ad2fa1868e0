// Moves Effect_Loop along a curve across the interface. Effect_Start and Effect_End stand still at the curve's ends.
// The caller spawns all three effects, and places Effect_Start and Effect_End.
#pragma once

#include "engine/scene/Object.h"

class VtEffectControl;
class VtUITweenBezierMove;

class VtEffectBezierMove {
public:
    // The setters despawn the old effect if it loops.
    VtEffectControl* Effect_Start() const { return m_fmStart.Get(); }
    VtEffectControl* Effect_Loop() const { return m_fmLoop.Get(); }
    VtEffectControl* Effect_End() const { return m_fmEnd.Get(); }
    void SetEffect_Start(VtEffectControl* effect) { Replace(m_fmStart, effect); }
    void SetEffect_Loop(VtEffectControl* effect) { Replace(m_fmLoop, effect); }
    void SetEffect_End(VtEffectControl* effect) { Replace(m_fmEnd, effect); }

    // Calculates the curve from its ends and two control points. `Pos` says how far along the straight line a control
    // point is, from 0 to 1. `Height` says how far to the left of the line the point is, as a fraction of the line's
    // length.
    void InitPos(glm::vec3 from, glm::vec3 to, float control0_Pos, float control0_Height, float control1_Pos,
                 float control1_Height, bool depthIsZero = true);
    // Starts the flight. Returns null if Effect_Loop isn't set.
    VtUITweenBezierMove* Begin(float duration);
    void DespawnAllEffect();

    glm::vec3 startPos{0}, middlePos0{0}, middlePos1{0}, endPos{0};
    // The caller can store its own values here. This class doesn't use them.
    float elapsedTime = 0;
    int32_t CurrentMoveCount = 0, TotalMoveCount = 0;

private:
    static void Replace(Ref<VtEffectControl>& slot, VtEffectControl* effect);

    Ref<VtEffectControl> m_fmStart, m_fmLoop, m_fmEnd;
};
