// Shows the result of a finished quest: the villager's thanks and the rewards, which fly to the HUD at the end.
#pragma once

#include "game/hud/RewardWindow.h"

class VtObjectHandler;
class VtUIRewardInfoSetter;
class CDQuestInfo;
struct FinishedQuest;

class VtUIWindowQuestResult final : public RewardWindow {
    CLASS_TYPE(VtUIWindowQuestResult)

public:
    // Opens the window. When the window closes, the rewards fly to the HUD.
    void SetQuestInfo(FinishedQuest& done);
    void OnHideAfter() override;

    // Set by the layout.
    Ref<VtObjectHandler> ObjectHandlerNpc;
    List<Ref<VtUIRewardInfoSetter>> RewardInfos;

private:
    void ShowTexts(const CDQuestInfo& quest);
    void ShowBuffs(const List<Reward>& rewards);
};
