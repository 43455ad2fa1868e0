// The experience and the level that the HUD shows. While the experience counts up, the level rises as soon as the shown
// experience is enough for the next level.
#pragma once

#include "game/hud/CDHudValue.h"

class CDHudLevelInfo final : public CDHudValue {
    CLASS_TYPE(CDHudLevelInfo)

public:
    std::string ToString() const override;

    OBSERVABLE(int64_t, DisplayLevel, 0)
    // The experience as the gauge shows it. Both values are 0 at the last level.
    OBSERVABLE(int64_t, DisplayCurExp, 0)  // gained within the level
    OBSERVABLE(int64_t, DisplayMaxExp, 0)  // needed for the whole level
    OBSERVABLE(bool, IsMaxLevel, false)

private:
    void SettingInfo() override;
};
