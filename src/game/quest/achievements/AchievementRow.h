// The data for a row of the achievements' window, which lists achievements and titles.
#pragma once

#include "game/quest/achievements/CDAchievement.h"
#include "ui/layout/VtUILayoutItem.h"
#include "ui/layout/VtUIPanelIndicatorMgr.h"

struct AchievementRow final : VtUILayoutItem::DrawData {
    // The row of the achievement with the id focusId is highlighted until the next touch.
    AchievementRow(const CDAchievement::Info& info, int32_t focusId) : info(info) {
        if (info->m_AchievementId == focusId) IndicatorOption = eVtIndicatorOption::DespawnByTouch;
    }
    CDAchievement::Info info;
    eVtIndicatorOption IndicatorOption{};
};
