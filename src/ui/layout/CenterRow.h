// Centres the row of a list that scrolls sideways, if the row is shorter than the view. Call it after filling the list.
#pragma once

#include "engine/ui/Panel.h"
#include "ui/layout/VtUILayoutScrollView.h"

inline void CenterRow(VtUILayoutScrollView& list) {
    if (!list.mPanel() || list.movement != VtUIScroller::Movement::Horizontal) return;
    list.m_drawOffset.x = std::max(0.0f, (list.mPanel()->GetLocalRect().width - list.TotalWidth()) / 2);
    list.RefreshScrollView(true);
}
