// A list of an expedition's rewards. The game never opens this window, because VtUIWindowExploreResult shows the
// rewards.
#pragma once

#include "ui/window/VtUIWindow.h"

class VtUILayoutScrollView;

class VtUIWindowExploreReward : public VtUIWindow {
    CLASS_TYPE(VtUIWindowExploreReward)

public:
    void OnButton_Confirm() { CloseWindow(); }

    Ref<VtUILayoutScrollView> m_scrollView;  // set by the layout
};

class VtUIWindowExploreRewardPopup final : public VtUIWindowExploreReward {
    CLASS_TYPE(VtUIWindowExploreRewardPopup)
};

class VtUIWindowVoyExploreRewardPopup final : public VtUIWindowExploreReward {
    CLASS_TYPE(VtUIWindowVoyExploreRewardPopup)
};
