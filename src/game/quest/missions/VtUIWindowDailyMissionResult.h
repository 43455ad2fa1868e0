// Shows the reward for completing all missions of a day. The reward flies to the HUD when the window closes.
#pragma once

#include "game/hud/RewardWindow.h"

class VtObjectHandler;
class VtUIRewardInfoSetter;
struct FinishedQuest;

class VtUIWindowDailyMissionResult final : public RewardWindow {
    CLASS_TYPE(VtUIWindowDailyMissionResult)

public:
    void ShowMissionResultWindow(FinishedQuest& done);
    void OnButton_MissionResultWindow();

    void OnHideAfter() override;

    // Set by the layout.
    Ref<VtObjectHandler> m_ObjectHandler;
    List<Ref<VtUIRewardInfoSetter>> RewardInfos;
};
