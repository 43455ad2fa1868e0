// For a list that scrolls sideways, after it has been filled: a row that is shorter than the view goes to its middle.
#pragma once

#include "engine/ui/Panel.h"
#include "ui/layout/VtUILayoutScrollView.h"

inline void CenterRow(VtUILayoutScrollView& list) {
    if (!list.mPanel() || list.movement != VtUIScroller::Movement::Horizontal) return;
    list.m_drawOffset.x = std::max(0.0f, (list.mPanel()->GetLocalRect().width - list.TotalWidth()) / 2);
    list.RefreshScrollView(true);
}
