// Shows the player's avatar and the rewards for an expedition or a season. The player already has the rewards. Their
// icons fly to the HUD when the window closes.
#pragma once

#include "game/hud/RewardWindow.h"

class Label;
class VtObjectHandler;
class VtUIRewardInfoSetter;
struct Reward;

class VtUIWindowExploreResult : public RewardWindow {
    CLASS_TYPE(VtUIWindowExploreResult)

public:
    enum class CompleteType : int32_t { Explore = 0, Pioneer = 1, Season = 2, Max = 3 };

    // Show the rewards for an expedition, for the goal that all players share, or for the player's rank in the season.
    // The window takes over `gains`, whose icons fly to the HUD when the window closes.
    using Rewards = List<Reward>;
    void CompleteExplore(const Rewards& rewards, RewardFlight& gains) { Show(CompleteType::Explore, rewards, gains); }
    void CompletePioneer(const Rewards& rewards, RewardFlight& gains) { Show(CompleteType::Pioneer, rewards, gains); }
    void CompleteSeason(const Rewards& rewards, RewardFlight& gains) { Show(CompleteType::Season, rewards, gains); }
    void OnButton_Confirm() { CloseWindow(); }
    // These show an item's name.
    void OnShowNameTooltip(size_t idx);
    void OnClick_Slot01() { OnShowNameTooltip(0); }
    void OnClick_Slot02() { OnShowNameTooltip(1); }
    void OnClick_Slot03() { OnShowNameTooltip(2); }
    void OnClick_Slot04() { OnShowNameTooltip(3); }
    void OnClick_Slot05() { OnShowNameTooltip(4); }
    void OnClick_Slot06() { OnShowNameTooltip(5); }

    void OnShowAfter() override;

    // Set by the layout.
    Ref<VtObjectHandler> m_myCharHandler;
    Ref<Label> m_titleLabel, m_subTitleLabel;
    Ref<Label> m_rewardDescLabel;  // the item's name if there is only one reward
    List<Ref<VtUIRewardInfoSetter>> m_itemSlots;
    Ref<Node> items;  // the parent of the slots

private:
    void Show(CompleteType type, const Rewards& rewards, RewardFlight& gains);

    std::vector<int32_t> itemIds;  // the item of each slot; money is an item, too
};

class VtUIWindowExploreResultPopup final : public VtUIWindowExploreResult {
    CLASS_TYPE(VtUIWindowExploreResultPopup)
};

class VtUIWindowVoyExploreResultPopup final : public VtUIWindowExploreResult {
    CLASS_TYPE(VtUIWindowVoyExploreResultPopup)
};
