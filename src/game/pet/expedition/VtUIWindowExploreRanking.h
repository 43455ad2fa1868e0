// A season's ranking: the player's own rank, the list of players, and the rewards for each rank. The player can take
// the reward as soon as the ranks are final, an hour after the season ends.
#pragma once

#include "data/rules/SeasonRewards.h"
#include "generated/net/expedition.h"
#include "ui/window/VtUIWindow.h"

class Button;
class CDExpedition;
class Label;
class Toggle;
class VtObjectHandler;
class VtUILayoutScrollView;

class VtUIWindowExploreRanking : public VtUIWindow {
    CLASS_TYPE(VtUIWindowExploreRanking)

public:
    explicit VtUIWindowExploreRanking(ExpeditionKind kind = ExpeditionKind::Balloon) : kind(kind) {}

    void OnShowWindow(const List<RankedUserInfo>& rankList, int32_t seasonRewardId, int64_t myRank);
    // Refreshes the window when the season has ended, the ranks are final, or the reward was taken.
    void UpdateSeasonState();
    void OnButton_ReceiveReward();
    void OnButton_Confirm() { CloseWindow(); }

    void OnShowAfter() override;
    void OnUpdateUI() override;
    void OnHideAfter() override;

    // Set by the layout.
    Ref<Label> m_charLevel, m_charName, m_myRanking, m_explorePoint;
    Ref<Label> m_seasonRemainTime;
    Ref<VtObjectHandler> m_myCharHandler;
    Ref<Button> m_btnReceive;
    Ref<VtUILayoutScrollView> m_rankingScrollView, m_rewardScrollView;
    Ref<Node> m_receiveWidget, m_timeWidget;  // m_timeWidget is shown while the final ranks are worked out
    Ref<Label> m_btnWaitTime;
    Ref<Toggle> m_tabRanking;

private:
    CDExpedition& Expedition() const;
    void ShowTimes();
    void SetMyInfo();
    Text GetMyPlace() const;

    ExpeditionKind kind;
    int32_t m_seasonRewardId = 0;
    int64_t m_myRank = 0;
    bool isCounting = false;  // the ranks are still being counted, in the first hour after the season
};

class VtUIWindowExploreRankingPopup final : public VtUIWindowExploreRanking {
    CLASS_TYPE(VtUIWindowExploreRankingPopup)
};

class VtUIWindowVoyExploreRankingPopup final : public VtUIWindowExploreRanking {
    CLASS_TYPE(VtUIWindowVoyExploreRankingPopup)

public:
    VtUIWindowVoyExploreRankingPopup() : VtUIWindowExploreRanking(ExpeditionKind::Voyage) {}
};
