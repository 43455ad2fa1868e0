// The extra reward of a returning player's group, which flies to the HUD when the window closes.
#pragma once

#include "game/hud/RewardFlight.h"
#include "ui/window/VtUIWindow.h"

class VtUIRewardInfoSetter;
struct FinishedQuest;

class VtUIWindowQuestRetentionResult final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowQuestRetentionResult)

public:
    // Opens the window, and takes over the rewards' flight.
    void SetQuestRewardExtra(FinishedQuest& done);
    void OnHideActionStart() override;
    void OnHideAfter() override;

    // Set by the layout.
    List<Ref<VtUIRewardInfoSetter>> RewardInfos;

private:
    RewardFlight gains;
};
