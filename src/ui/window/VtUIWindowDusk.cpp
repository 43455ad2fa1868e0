/*
 * Moves the node's scale each frame towards ScaleOverWindow or back to 1, at a constant speed.
 */
#include "ui/window/VtUIWindowDusk.h"

#include "engine/asset/Fields.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Panel.h"
#include "ui/window/VtUIWindowFrame.h"

DESCRIBE(VtUIWindowDusk, Component, FIELD(ScaleOverWindow))

void VtUIWindowDusk::OnFrame() {
    constexpr float GrowSeconds = 0.12f;  // as long as a window fades in
    const Panel* panel = GetAbove<Panel>();
    const float target = panel && VtUIWindowFrame::IsAnyBehind(*panel) ? ScaleOverWindow : 1;
    const float scale = GetNode().GetLocalScale().x;
    // With ScaleOverWindow 1.5, a frame of 0.03 s moves the scale by at most 0.125. A value below
    // 1 would reverse the bounds of std::clamp.
    const float step = (ScaleOverWindow - 1) * Clock::UnscaledFrameTime() / GrowSeconds;
    SetScale(std::clamp(target, scale - step, scale + step));
}

void VtUIWindowDusk::SetScale(float scale) { GetNode().SetLocalScale({scale, scale, 1}); }
