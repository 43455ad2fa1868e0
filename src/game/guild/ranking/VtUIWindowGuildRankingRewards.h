// Two windows about rewards in the ranking of the guilds: the list of all rewards, and what the player's guild has won.
// The server has no such rewards. The first window says so, and the second window is never opened.
#pragma once

#include "game/hud/RewardFlight.h"
#include "generated/net/player.h"
#include "ui/window/VtUIWindow.h"

class VtObjectHandler;
class VtUILayoutScrollView;
class VtUIRewardInfoSetter;

class VtUiWindowGuildRankingRewardInfo final : public VtUIWindow {
    CLASS_TYPE(VtUiWindowGuildRankingRewardInfo)

public:
    void OnShowBefore() override;

    Ref<VtUILayoutScrollView> m_rewardList;  // set by the layout
};

class VtUIGuildRankingResultPopup final : public VtUIWindow {
    CLASS_TYPE(VtUIGuildRankingResultPopup)

public:
    // Shows the rewards of a season. When the player confirms, sets the wallet to `currentValue`.
    void CompleteSeason(int32_t seasonRewardId, const UserMoney& adjustValue, const UserMoney& currentValue);
    void OnShowAfter() override;
    void OnButton_Confirm();

    // Set by the layout.
    Ref<VtObjectHandler> m_myCharHandler;
    List<Ref<VtUIRewardInfoSetter>> m_itemSlots;

private:
    RewardFlight gains;
    UserMoney m_currentValue;
};
