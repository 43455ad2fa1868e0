// The ship's window. The player chooses a crew from the avatars that aren't in use. Well-dressed avatars earn more
// points, and the best dressed avatar is the captain.
#pragma once

#include "game/pet/expedition/VtUIWindowExpeditionMain.h"

class Button;
class CDAvatar;

class VtUIWindowVoyageMain final : public VtUIWindowExpeditionMain {
    CLASS_TYPE(VtUIWindowVoyageMain)

public:
    // Refreshes the window. `members` replaces the chosen crew, except during a voyage.
    void UpdateInfo(const List<int32_t>* members = nullptr);
    void UpdateExpeditionState() override;
    // Shows the badge for the player's rank.
    void SetRankingData(int32_t seasonRewardId, int64_t myRank, int64_t total);
    // Whether the avatar is in the crew, and whether it is the captain.
    bool IsContainsAvatar(int32_t avatarId) const { return IsInCrew(avatarId); }
    bool IsCaptainAvatar(int32_t avatarId) const { return avatarId != 0 && avatarId == captainAvatarId; }

    void OnButton_CountReward() { OpenReward(DisplayStateRewardType::Count_Reward); }
    void OnButton_DevelopReward() { OpenReward(DisplayStateRewardType::Develop_Reward); }
    void OnButton_RankingReward() { OpenReward(DisplayStateRewardType::Ranking_Reward); }
    void OnButton_Badge_View();
    // Opens the window in which another avatar can be made.
    void OnButton_Avatars();
    // Opens the windows in which the player switches to this avatar and changes its clothes.
    void GoDress(const CDAvatar& sailor);
    // PointTip explains the points. BuffTip lists the clothes that suit the season.
    void OnButton_PointTip_On();
    void OnButton_BuffTip_On();

    void OnShowBefore() override;
    void OnShowAfter() override;
    void OnHideAfter() override;

    // Set by the layout.
    Ref<Button> m_btnTrialReward_On, m_btnPioneerReward_On, m_btnRankCheck_On;
    Ref<Node> m_countNotice, m_pioneerNotice, m_rankNotice;
    Ref<Sprite> m_rankingIcon;
    Ref<Label> m_rankingMyName, m_rankingText;
    Ref<Node> m_btnPointTip_Expand, m_btnBuffInfo_Expand;  // the buttons that the tooltips point at

private:
    CDExpedition& Expedition() const override;
    SeasonWords GetSeasonWords() const override;
    Rating RateCrew() const override;
    bool CanJoin(int64_t avatarId) const override;
    Ref_MessageBox FullCrewMessage() const override;
    void CheckCrew(Callback<> onReady) override;
    void SendExpedition() override;
    void UpdateMarks() override;
    void AskForSeason() override;  // also asks the server for the player's rank badge
    void ShowRank(const std::string& name, const std::string& place, const std::string& icon);
    void OnTapped(VtUILayoutDrawItem& cell) override;
    void OfferToSwitchBack();  // to the avatar that was in use before GoDress

    struct Fitting {
        int32_t sailorId = 0, usualId = 0;  // the avatar to dress, and the avatar used before GoDress
        List<int32_t> crew = {};
    };
    Fitting fitting;
    int32_t captainAvatarId = 0;
    bool m_isPlaySfxOnClose = false;  // play the sound of the ship's departure when the window closes
};
