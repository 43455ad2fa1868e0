// The reward for all missions of a day, with the player's avatar cheering. It flies to the HUD when the window closes.
#pragma once

#include "game/hud/RewardFlight.h"
#include "ui/window/VtUIWindow.h"

class VtObjectHandler;
class VtUIRewardInfoSetter;
struct FinishedQuest;

class VtUIWindowDailyMissionResult final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowDailyMissionResult)

public:
    void ShowMissionResultWindow(FinishedQuest& done);
    void OnButton_MissionResultWindow();

    void OnHideActionStart() override;
    void OnHideAfter() override;

    // Set by the layout.
    Ref<VtObjectHandler> m_ObjectHandler;
    List<Ref<VtUIRewardInfoSetter>> RewardInfos;

private:
    RewardFlight gains;
};
