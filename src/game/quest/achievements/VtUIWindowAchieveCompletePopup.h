// Congratulates on a claimed achievement. Its reward flies to the HUD when the popup closes.
#pragma once

#include "game/hud/RewardFlight.h"
#include "ui/window/VtUIWindow.h"

class VtUIRewardInfoSetter;
struct FinishedQuest;

class VtUIWindowAchieveCompletePopup final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowAchieveCompletePopup)

public:
    void SetResultPopup(int32_t id, FinishedQuest& done);
    void OnClickShare();

    void OnHideActionStart() override;
    void OnHideAfter() override;

    // Set by the layout.
    List<Ref<VtUIRewardInfoSetter>> RewardInfos;

private:
    RewardFlight gains;
};
