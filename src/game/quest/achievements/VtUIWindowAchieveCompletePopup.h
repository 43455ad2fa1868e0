// Congratulates the player on a claimed achievement. Its reward flies to the HUD when the popup closes.
#pragma once

#include "game/hud/RewardWindow.h"

class VtUIRewardInfoSetter;
struct FinishedQuest;

class VtUIWindowAchieveCompletePopup final : public RewardWindow {
    CLASS_TYPE(VtUIWindowAchieveCompletePopup)

public:
    void SetResultPopup(int32_t id, FinishedQuest& done);
    void OnClickShare();

    // Set by the layout.
    List<Ref<VtUIRewardInfoSetter>> RewardInfos;
};
