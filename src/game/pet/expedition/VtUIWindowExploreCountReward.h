// The rewards for reaching certain numbers of expeditions within the season. The player takes these rewards one after
// the other.
#pragma once

#include "data/rules/SeasonRewards.h"
#include "ui/window/VtUIWindow.h"

class RewardFlight;
class VtUILayoutScrollView;

class VtUIWindowExploreCountReward : public VtUIWindow {
    CLASS_TYPE(VtUIWindowExploreCountReward)

public:
    explicit VtUIWindowExploreCountReward(ExpeditionKind kind = ExpeditionKind::Balloon) : kind(kind) {}
    static VtUIWindowExploreCountReward* Get(ExpeditionKind kind);
    static VtUIWindowExploreCountReward* IfShown(ExpeditionKind kind);

    void OnShowWindow();
    void UpdateScrollView();
    void RequestReceiveReward();
    // Lets icons fly from the reward's row in the list to the HUD.
    void ShowReceived(int32_t rewardId, RewardFlight& gains);
    void OnButton_Confirm() { CloseWindow(); }

    Ref<VtUILayoutScrollView> m_scrollView;  // set by the layout

private:
    ExpeditionKind kind;
};

class VtUIWindowExploreCountRewardPopup final : public VtUIWindowExploreCountReward {
    CLASS_TYPE(VtUIWindowExploreCountRewardPopup)
};

class VtUIWindowVoyExploreCountRewardPopup final : public VtUIWindowExploreCountReward {
    CLASS_TYPE(VtUIWindowVoyExploreCountRewardPopup)

public:
    VtUIWindowVoyExploreCountRewardPopup() : VtUIWindowExploreCountReward(ExpeditionKind::Voyage) {}
};
