// Shows a returning player's extra reward for finishing a group of quests. The reward flies to the HUD when the window
// closes.
#pragma once

#include "game/hud/RewardWindow.h"

class VtUIRewardInfoSetter;
struct FinishedQuest;

class VtUIWindowQuestRetentionResult final : public RewardWindow {
    CLASS_TYPE(VtUIWindowQuestRetentionResult)

public:
    // Opens the window. When the window closes, the rewards fly to the HUD.
    void SetQuestRewardExtra(FinishedQuest& done);

    // Set by the layout.
    List<Ref<VtUIRewardInfoSetter>> RewardInfos;
};
