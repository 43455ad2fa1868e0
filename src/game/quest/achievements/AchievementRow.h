// What a row of the achievements' window shows: an achievement, or the title that it has brought.
#pragma once

#include "ui/layout/VtUILayoutItem.h"

enum class eVtIndicatorOption : int32_t;
struct CDAchievementInfo;

struct AchievementRow final : VtUILayoutItem::DrawData {
    explicit AchievementRow(std::shared_ptr<CDAchievementInfo> info) : info(std::move(info)) {}
    std::shared_ptr<CDAchievementInfo> info;
    eVtIndicatorOption IndicatorOption{};
};
