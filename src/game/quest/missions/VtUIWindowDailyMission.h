// Shows the daily missions. Missions whose reward can be claimed come first, then open missions, then finished ones. A
// button in a mission's row takes the player to the place where the mission is done. After claiming the rewards of all
// missions, the player can claim the day's reward at the bottom.
#pragma once

#include "ui/window/VtUIWindow.h"

class VtUILayoutScrollView;
class VtUIRewardInfoSetter;
class VtUIString;
struct CDDailyMission;
struct FinishedQuest;

class VtUIWindowDailyMission final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowDailyMission)

public:
    void OnShowBefore() override;
    void OnShowAfter() override;
    void OnUpdateUI() override;
    void OnHideAfter() override;

    void Refresh();  // if the window is shown
    // Whether the player is new or has come back. Such players get a larger reward for finishing all missions.
    static bool IsReturning();
    // Called when the reward of a mission has been claimed. The reward flies from the mission's row to the HUD.
    void PlayRewardAction(int32_t missionId, FinishedQuest& done);

    // Takes the player to the place where a mission is done. The list remembers how far the player has scrolled.
    void OnClickShortCut(const CDDailyMission& mission);
    void OnClickGetResult();

    // Set by the layout.
    Ref<VtUILayoutScrollView> MissionScrollView;
    List<Ref<VtUIRewardInfoSetter>> RewardItems;
    Ref<VtUIString> Label_Title;

private:
    void SetTotalRewardData();

    std::vector<std::shared_ptr<CDDailyMission>> MissionDataList;
    bool useShotCut = false;
};
