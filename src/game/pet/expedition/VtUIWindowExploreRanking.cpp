/*
 * Shows a season's ranking and keeps its times and reward button current. OnShowWindow stores the
 * player's rank and reward id, which SetMyInfo, GetMyPlace and the receive button read, and fills
 * both lists. UpdateSeasonState switches between the waiting view and the reward view and asks for
 * a new ranking when the counting ends, while OnUpdateUI only rewrites the time texts. OnHideAfter
 * clears the lists and the counting flag, so the next opening starts afresh.
 */
#include "game/pet/expedition/VtUIWindowExploreRanking.h"

#include "core/tasks/VtTask.h"
#include "core/text/VtUtilText.h"
#include "core/time/VtUtilTime.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Toggle.h"
#include "game/characters/VtObjectHandler.h"
#include "game/hud/CDLevelInfo.h"
#include "game/pet/expedition/CDExpedition.h"
#include "game/pet/expedition/VtRequestExpedition.h"
#include "game/pet/expedition/VtUILayoutExploreSlots.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "generated/enums/Ref_AnimationLists.h"
#include "generated/enums/Ref_UIString.h"
#include "ui/layout/ListRows.h"
#include "ui/widgets/VtUtilUI.h"

DESCRIBE(VtUIWindowExploreRanking, VtUIWindow, FIELD(m_charLevel), FIELD(m_charName), FIELD(m_myRanking),
         FIELD(m_explorePoint), FIELD(m_seasonRemainTime), FIELD(m_myCharHandler), FIELD(m_btnReceive),
         FIELD(m_rankingScrollView), FIELD(m_rewardScrollView), FIELD(m_receiveWidget), FIELD(m_timeWidget),
         FIELD(m_btnWaitTime), FIELD(m_tabRanking))
HANDLERS(VtUIWindowExploreRanking, HANDLER(OnButton_ReceiveReward), HANDLER(OnButton_Confirm))
DESCRIBE_EMPTY(VtUIWindowExploreRankingPopup, VtUIWindowExploreRanking)
DESCRIBE_EMPTY(VtUIWindowVoyExploreRankingPopup, VtUIWindowExploreRanking)

CDExpedition& VtUIWindowExploreRanking::Expedition() const { return CDExpedition::Of(kind); }

void VtUIWindowExploreRanking::OnShowWindow(const List<RankedUserInfo>& rankList, int32_t seasonRewardId,
                                            int64_t myRank) {
    // Both must be set before SetMyInfo runs, because the rank text depends on them.
    m_seasonRewardId = seasonRewardId;
    m_myRank = myRank;
    // A call while the window is open only replaces the data and leaves the player on the chosen
    // tab.
    if (!IsShowState()) {
        ShowWindow();
        if (m_tabRanking) m_tabRanking->SetValue(true);
    }
    // The given list is const, so a copy is sorted. The stable sort keeps players who share a rank
    // in the order they came in: ranks 2, 1, 2 become 1, 2, 2, with the first 2 still ahead of the
    // other.
    std::vector<RankedUserInfo> ranked(rankList.begin(), rankList.end());
    std::ranges::stable_sort(ranked, {}, &RankedUserInfo::rank);
    FillList<VtUILayoutExploreRankingInfoSlot::SlotData>(m_rankingScrollView.Get(), false, ranked);
    FillList<VtUILayoutExploreRewardInfoSlot::SlotData>(m_rewardScrollView.Get(), false,
                                                        GetRankingRewardList(kind, Expedition().seasonId()));
    SetMyInfo();
}

void VtUIWindowExploreRanking::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    if (m_myCharHandler) {
        m_myCharHandler->SettingStartAnimInfo(Ref_AnimationLists::stand01);
        m_myCharHandler->SpawnObject();
    }
    UpdateSeasonState();
}

void VtUIWindowExploreRanking::SetMyInfo() {
    const CDUser* me = CDUser::Mine();
    if (!me) return;
    VtUtil::SetLabelText(m_charLevel.Get(), std::to_string(me->LevelInfo->UserLevel()));
    VtUtil::SetLabelText(m_charName.Get(), me->Profile->NickName());
    VtUtil::SetLabelText(m_explorePoint.Get(), VtUtil::GetComma(Expedition().seasonExplorePoint()));
    VtUtil::SetLabelText(m_myRanking.Get(), GetMyPlace());
}

// Returns the player's rank as a text. Usually, this is the text of the ranking reward, such as "Top 50%".
Text VtUIWindowExploreRanking::GetMyPlace() const {
    // A rank of 0 means that the player has none. With rank 7, a reward of type
    // Expedition_Clear_Reward puts the number 7 into the rank text, while other types show the
    // reward's own words.
    const std::optional<SeasonReward> reward = FindSeasonReward(kind, m_seasonRewardId);
    if (m_myRank == 0 || !reward) return VtString::Get(Ref_UIString::Dsc_No_Ranking);
    if (reward->type != SeasonRewardType::Expedition_Clear_Reward) return reward->words;
    return VtString::GetWithFormat(VtString::Get(Ref_UIString::Title_Rank), m_myRank);
}

void VtUIWindowExploreRanking::UpdateSeasonState() {
    const CDExpedition& expedition = Expedition();
    // The exchange stores the new state and returns the old one, so the request goes out only when
    // the counting turns from true to false. Opening the window after the counting sends none,
    // because OnHideAfter has reset the flag.
    const bool wasCounting = std::exchange(isCounting, expedition.isWaitingRewardTime());
    // The player's rank and reward may have changed, because crews can come home while the ranks are being counted.
    if (wasCounting && !isCounting) VtTask::Request(VtRequest::_GetRanking(kind));
    VtUtil::SetActive(m_receiveWidget.Get(), !isCounting);
    VtUtil::SetActive(m_timeWidget.Get(), isCounting);
    if (m_btnReceive) m_btnReceive->SetUsable(expedition.isAbleTake(DisplayStateRewardType::Ranking_Reward));
    ShowTimes();
}

// Changes texts only. When the season moves on, the widgets and the button stay as they are until
// UpdateSeasonState runs.
void VtUIWindowExploreRanking::ShowTimes() {
    CDExpedition& expedition = Expedition();
    VtUtil::SetLabelText(m_seasonRemainTime.Get(), expedition.isRemainSeasonTime()
                                                       ? expedition.seasonTimer.RemainTimeText()
                                                       : VtString::Get(Ref_UIString::Title_AirBalloon_SeasonOff2));
    VtUtil::SetLabelText(m_btnWaitTime.Get(), VtUtil::TimeToString(expedition.getWaitingRemainSeconds()));
}

void VtUIWindowExploreRanking::OnUpdateUI() {
    VtUIWindow::OnUpdateUI();
    if (IsShowState()) ShowTimes();
}

void VtUIWindowExploreRanking::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    isCounting = false;
    for (const Ref<VtUILayoutScrollView>& list : {m_rankingScrollView, m_rewardScrollView})
        if (list) list->ClearLayout();
}

void VtUIWindowExploreRanking::OnButton_ReceiveReward() {
    // The type comes from the reward row, because the rewards for a rank don't all share one type.
    // If the id has no row, nothing is sent.
    if (const std::optional<SeasonReward> reward = FindSeasonReward(kind, m_seasonRewardId))
        VtTask::Request(VtRequest::_ReceiveReward(kind, reward->type));
}
