// The missions of the day: first those whose reward can be claimed, then the open ones, then the finished ones. A
// mission's row leads to where the mission is done. Once the rewards of all missions are taken, the day's own reward
// can be claimed at the bottom.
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
    // Whether the reward for finishing all missions is larger, since the player is new or has come back.
    static bool IsReturning();
    // Called when the reward of a mission has been claimed. The reward flies from the mission's row to the HUD.
    void PlayRewardAction(int32_t missionId, FinishedQuest& done);

    // Takes the player to the place where a mission is done. When they return, the list is as it was.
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
