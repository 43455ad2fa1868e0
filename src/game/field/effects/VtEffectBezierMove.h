// Flies an effect across the interface along a curve. The caller spawns the three effects (at the start, in flight and
// at the end) and places the first and the last.
#pragma once

#include "engine/scene/Object.h"

class VtEffectControl;
class VtUITweenBezierMove;

class VtEffectBezierMove {
public:
    // The three effects. Setting one despawns the effect that it replaces, if that effect loops.
    VtEffectControl* Effect_Start() const { return m_fmStart.Get(); }
    VtEffectControl* Effect_Loop() const { return m_fmLoop.Get(); }
    VtEffectControl* Effect_End() const { return m_fmEnd.Get(); }
    void SetEffect_Start(VtEffectControl* effect) { Replace(m_fmStart, effect); }
    void SetEffect_Loop(VtEffectControl* effect) { Replace(m_fmLoop, effect); }
    void SetEffect_End(VtEffectControl* effect) { Replace(m_fmEnd, effect); }

    // Lays the curve. Pos says how far along the straight line a control point lies (0 to 1), and Height how far to the
    // left of that line, as a fraction of the line's length.
    void InitPos(glm::vec3 from, glm::vec3 to, float control0_Pos, float control0_Height, float control1_Pos,
                 float control1_Height, bool depthIsZero = true);
    // Starts the flight. Returns null if Effect_Loop isn't set.
    VtUITweenBezierMove* Begin(float duration);
    void DespawnAllEffect();

    glm::vec3 startPos{0}, middlePos0{0}, middlePos1{0}, endPos{0};
    // For the caller's use.
    float elapsedTime = 0;
    int32_t CurrentMoveCount = 0, TotalMoveCount = 0;

private:
    static void Replace(Ref<VtEffectControl>& slot, VtEffectControl* effect);

    Ref<VtEffectControl> m_fmStart, m_fmLoop, m_fmEnd;
};
