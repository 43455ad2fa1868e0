/*
 * Runs the steps that both expedition windows share: choose a crew, rate it, send it out, wait or
 * pay for an early return, and collect the reward. Derived classes supply the expedition and the
 * rules for its crew through virtual methods. UpdateExpeditionState is the centre: it turns the
 * current state into visible parts, recalculates the points, closes outdated questions and
 * requests new data when the season or its reward time ends. Requests are sent without waiting for
 * an answer, so the window changes only when one of its update methods is called again.
 */
#include "game/pet/expedition/VtUIWindowExpeditionMain.h"

#include <cmath>

#include "core/tasks/VtTask.h"
#include "core/text/VtUtilText.h"
#include "data/rules/ExpeditionPoints.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Sprite.h"
#include "game/characters/VtObjectHandler.h"
#include "game/items/boxes/VtUIWindowTreasureBox.h"
#include "game/items/slots/VtUIItemIcon.h"
#include "game/pet/expedition/VtRequestExpedition.h"
#include "game/pet/expedition/VtUIExploreRewardSlot.h"
#include "game/pet/expedition/VtUIWindowExploreCountReward.h"
#include "game/pet/expedition/VtUIWindowExploreRanking.h"
#include "game/shop/VtUtilPrice.h"
#include "generated/data/DBC_BoxData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_NpcData.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_AnimationLists.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Ref_PriceType.h"
#include "ui/common/MessageBoxAnswers.h"
#include "ui/common/VtUIMessageBox.h"
#include "ui/layout/VtUILayoutScrollView.h"
#include "ui/render/VtUtilAtlas.h"
#include "ui/widgets/ClickSound.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowExpeditionMain, VtUIWindow, FIELD(m_exploreAreaName), FIELD(m_npcDesc), FIELD(m_explorePeriod),
         FIELD(m_guide), FIELD(m_exploreCount), FIELD(m_explorePoint), FIELD(m_explorePercent),
         FIELD(m_developProgressBar), FIELD(m_acquirePoint), FIELD(m_exploreRewardSlots), FIELD(m_exploreRewardLabel),
         FIELD(m_boxIcons), FIELD(m_btnExploreFree), FIELD(m_btnExploreCash), FIELD(m_btnExploring),
         FIELD(m_btnExplorComplete), FIELD(m_freeCount), FIELD(m_cashPrice), FIELD(m_exploringTime), FIELD(m_exploring),
         FIELD(m_exploreComplete), FIELD(m_seasonOff), FIELD(m_exploreScrollView), FIELD(m_nobody), FIELD(m_btnNobody))
HANDLERS(VtUIWindowExpeditionMain, HANDLER(OnButton_Start), HANDLER(OnButton_Exploring), HANDLER(OnButton_Complete),
         HANDLER(OnButton_Lv1), HANDLER(OnButton_Lv2), HANDLER(OnButton_Lv3), HANDLER(OnButton_Lv4),
         HANDLER(OnButton_Lv5))

void VtUIWindowExpeditionMain::OnAwakeUI() {
    VtUIWindow::OnAwakeUI();
    // Taps on the rows of both derived windows come in through this one handler, which passes them
    // on to OnTapped.
    if (m_exploreScrollView) m_exploreScrollView->onLayoutEvent = {this, &VtUIWindowExpeditionMain::OnLayoutEvent};
}

void VtUIWindowExpeditionMain::OnUpdateUI() {
    VtUIWindow::OnUpdateUI();
    if (Expedition().isExploring())
        VtUtil::SetLabelText(m_exploringTime.Get(), Expedition().expeditionTimer.RemainTimeText());
    // Near the season's end, a trip earns fewer points the later it starts.
    const int64_t left = GetSeasonLeft() / 1000;
    // Points depend on the time only once less than a trip's length is left. The exchange stores
    // the current second and returns the last one, so the points are worked out at most once a
    // second. If a trip took 4 hours, nothing would happen at 15000 seconds left, and the first
    // update would come below 14400.
    if (left < ExpeditionPoints::GetLength(Expedition().kind) / 1000 && std::exchange(ratedSecond, left) != left)
        CalculateExplorePoint();
}

void VtUIWindowExpeditionMain::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    // Keep the crew if the player has left this window only to buy gems or clothes.
    if (!VtUtil::IsExistModeNow({eVtUIMode::HotAirBalloon_Main, eVtUIMode::Voyage_Main})) crew.clear();
    if (m_exploreScrollView) m_exploreScrollView->ClearLayout();
    m_messageBox = nullptr;
    // Forgets what was seen of the season. After reopening, a season that ended meanwhile doesn't
    // count as just ended, but a reward time that is over leads to a new request.
    isSeasonOn = hasAskedForNext = false;
}

// Closes the popups that show a season's rewards. Called when the time for taking the rewards is over.
static void CloseSeasonPopups(ExpeditionKind kind) {
    VtUIWindow::CloseWindow(VtUIWindowExploreCountReward::IfShown(kind));
    if (kind == ExpeditionKind::Voyage)
        VtUIWindow::CloseWindow(VtUIMode::WindowVoyExploreRankingPopup().IfShown());
    else
        VtUIWindow::CloseWindow(VtUIMode::WindowExploreRankingPopup().IfShown());
}

void VtUIWindowExpeditionMain::ShowSeason() {
    const CDExpedition& expedition = Expedition();
    const SeasonWords season = GetSeasonWords();
    VtUtil::SetLabelText(m_exploreAreaName.Get(), season.name);
    VtUtil::SetLabelText(m_npcDesc.Get(), season.words);
    // Dates are shown in Korean time, 9 hours ahead of UTC: a start at 15:00 UTC on 31 May appears
    // as 1 June.
    const auto day = [](Date utc) { return utc.UtcToKorean().Format("yyyy.M.d"); };
    VtUtil::SetLabelText(m_explorePeriod.Get(),
                         day(expedition.seasonStartTime()) + " ~ " + day(expedition.seasonEndTime()));
    // Without a table row for the guide, the picture stays as it is.
    if (const Row<DBC_NpcData> guide = DBC_NpcData::GetData(season.guideNpcId, false))
        VtUtil::SetAtlasSprite(m_guide.Get(), guide->AtlasType, guide->NpcIcon);

    // Only the first entry is used for the boxes' items. Their positions matter, because ShowBox
    // uses the same index as the icons.
    const std::vector<SeasonReward> finds =
        GetSeasonRewardListByType(expedition.kind, expedition.seasonId(), SeasonRewardType::Expedition_Clear_Reward);
    // Returns before the ids are cleared, so missing reward data leaves the earlier boxes in
    // place.
    if (finds.empty() || finds.front().items.empty()) return;
    m_getRewardItemIds.clear();
    for (const auto& [itemId, count] : finds.front().items) m_getRewardItemIds.push_back(itemId);
    for (size_t i = 0; i < m_boxIcons.size() && i < m_getRewardItemIds.size(); ++i)
        if (m_boxIcons[i]) m_boxIcons[i]->SetItem(m_getRewardItemIds[i], nullptr);
}

void VtUIWindowExpeditionMain::UpdateMyInfo() {
    const CDExpedition& expedition = Expedition();
    VtUtil::SetLabelText(m_exploreCount.Get(), VtUtil::GetComma(expedition.seasonExploreCount()));
    VtUtil::SetLabelText(m_explorePoint.Get(), VtUtil::GetComma(expedition.seasonExplorePoint()));
    VtUtil::SetLabelText(m_explorePercent.Get(), Format("{0}%", expedition.GetDevelopPercent()));
    if (m_developProgressBar) m_developProgressBar->SetValue(float(expedition.GetDevelopPart()));
}

// When the season's ranking is final, CDExpedition no longer reports a returned crew. This window still does, so that
// the player can take the reward.
eExploreState VtUIWindowExpeditionMain::GetState() const {
    const eExploreState state = Expedition().GetCurrentExploreState();
    // True once the trip's time has run out but the expedition is still held. With the season over
    // as well, the state becomes Complete, so the button for taking the reward appears instead of
    // m_seasonOff.
    const bool isWaiting = Expedition().IsHaveExpedition() && !Expedition().isExploring();
    return state == eExploreState::SeasonEnd && isWaiting ? eExploreState::Complete : state;
}

void VtUIWindowExpeditionMain::UpdateExpeditionState() {
    using enum eExploreState;
    CDExpedition& expedition = Expedition();
    const eExploreState state = GetState();
    // Pairs each part with the one state that shows it, so a part for any other state is switched
    // off in the same pass. Exploring and Complete appear twice, once for the button and once for
    // the picture that replaces the list.
    const std::pair<const Ref<Node>&, eExploreState> parts[] = {{m_btnExploreFree, FreeExplorable},
                                                                {m_btnExploreCash, CashExplorable},
                                                                {m_btnExploring, Exploring},
                                                                {m_btnExplorComplete, Complete},
                                                                {m_exploring, Exploring},
                                                                {m_exploreComplete, Complete},
                                                                {m_seasonOff, SeasonEnd}};
    for (const auto& [part, itsState] : parts) VtUtil::SetActive(part.Get(), state == itsState);
    VtObjectHandler* vessel = m_exploring ? m_exploring->GetBelow<VtObjectHandler>(true) : nullptr;
    if (vessel) vessel->SettingStartAnimInfo(Ref_AnimationLists::so_state03_stand01);
    // Hides the list while nobody can be chosen, because the list would cover other parts.
    const bool canChoose = state == FreeExplorable || state == CashExplorable;
    if (m_exploreScrollView) VtUtil::SetActive(m_exploreScrollView.Get(), canChoose);
    VtUtil::SetActive(m_nobody.Get(), canChoose && isNobodyThere);
    VtUtil::SetActive(m_btnNobody.Get(), canChoose && isNobodyThere);
    for (const Ref<Node>& start : {m_btnExploreFree, m_btnExploreCash}) {
        // Must come after the loop over the parts, which may have just switched a start button on.
        // m_btnNobody takes its place.
        if (isNobodyThere) VtUtil::SetActive(start.Get(), false);
        if (Button* button = start ? start->Get<Button>() : nullptr) button->SetUsable(IsCrewComplete());
    }
    constexpr int32_t free = ExpeditionPoints::TodayLimitCount;
    // The count for today can exceed the free limit through paid trips, so the rest is kept from
    // going below 0. With a limit of 3, one trip shows 2/3 and four trips show 0/3.
    VtUtil::SetLabelText(m_freeCount.Get(),
                         Format("{0}/{1}", std::max(0, free - expedition.seasonExploreTodayCount()), free));
    VtUtil::SetLabelText(m_cashPrice.Get(), std::to_string(ExpeditionPoints::ExpeditionCashPrice));
    VtUtil::SetLabelText(m_exploringTime.Get(), expedition.expeditionTimer.RemainTimeText());
    CalculateExplorePoint();
    // A question belongs to the state in which it was asked. An offer to call the crew back early,
    // for example, must not stay open once the crew has returned.
    if (state != askedIn) CloseOldQuestion();
    // Loads the season again when it ends, because other players may have reached the shared goal by now.
    const bool hasJustEnded = std::exchange(isSeasonOn, expedition.isRemainSeasonTime()) && !isSeasonOn;
    // Loads the next season when the time for taking rewards ends.
    const bool isEnd = expedition.isEndSeasonRewardTime();
    // True only on the change from false to true: if isEnd reads false, true, true in three
    // refreshes, isOver is false, true, false. hasJustEnded likewise needs a season that was on at
    // the last refresh. Without this memory, each refresh would send another request.
    const bool isOver = !std::exchange(hasAskedForNext, isEnd) && isEnd;
    if (isOver) CloseSeasonPopups(expedition.kind);
    // One request is enough even if both changes fall into the same refresh.
    if (hasJustEnded || isOver) AskForSeason();
}

void VtUIWindowExpeditionMain::AskForSeason() { VtTask::Request(VtRequest::_GetSeasonRecord(Expedition().kind)); }

int64_t VtUIWindowExpeditionMain::GetSeasonLeft() const {
    // Multiplied before the conversion, so that parts of a second are kept: 12.5 seconds give
    // 12500.
    return int64_t(Expedition().seasonTimer.RealRemainSeconds() * 1000);
}

// Rates the crew. After the season, all values are 0.
VtUIWindowExpeditionMain::Rating VtUIWindowExpeditionMain::GetRating() const {
    // Uses GetState, not the expedition's own state, so a crew that still waits for its reward
    // after the season keeps its rating.
    if (GetState() == eExploreState::SeasonEnd) return {};
    Rating rating = RateCrew();
    const int32_t expected = Expedition().expectPoint();  // set by the server for a running expedition, else 0
    // The server's value is final and is not shortened again. The captain comes from RateCrew in
    // both cases.
    rating.points =
        expected != 0 ? expected : ExpeditionPoints::ShortenBySeason(rating.points, Expedition().kind, GetSeasonLeft());
    return rating;
}

void VtUIWindowExpeditionMain::CalculateExplorePoint() {
    const int64_t points = GetRating().points;
    // Affects only the points label. A trip rated at 500 points that isn't counted shows 0 points,
    // but the box chances are still those for 500.
    const bool isTooLate = Expedition().IsHaveExpedition() && !Expedition().isCounted();  // too late to earn points
    VtUtil::SetLabelText(m_acquirePoint.Get(), VtUtil::GetComma(isTooLate ? 0 : points));
    // With no points there is no lookup, and the loop below then shows 0 for each box.
    const std::optional<SeasonReward> finds =
        points > 0 ? GetSeasonRewardByPoint(Expedition().kind, points) : std::nullopt;
    for (size_t i = 0; i < m_exploreRewardSlots.size(); ++i) {
        // Chances are in hundredths of a percent. 1234 gives the slot 12, through whole-number
        // division, and the label 12.34%; 50 gives 0 and 0.5%. Slots without a chance get 0.
        const int32_t chance = finds && i < finds->chances.size() ? finds->chances[i] : 0;
        if (m_exploreRewardSlots[i]) m_exploreRewardSlots[i]->SetPercent(chance / 100);
        if (i < m_exploreRewardLabel.size())
            VtUtil::SetLabelText(m_exploreRewardLabel[i].Get(), Format("{0:0.##}%", chance / 100.0));
    }
    // Each recalculation also refreshes the marks, so an override of UpdateMarks must not call
    // this method, or the two would call each other without end.
    UpdateMarks();
}

void VtUIWindowExpeditionMain::OnLayoutEvent(eVtLayoutEvent event, VtUILayoutItem*, VtUILayoutDrawItem* cell) {
    // The crew is fixed from departure until the expedition is no longer held, which includes the
    // time when it is back but its reward has not been taken.
    if (event == eVtLayoutEvent::ClickDrawItem && cell && !Expedition().IsHaveExpedition()) OnTapped(*cell);
}

bool VtUIWindowExpeditionMain::ToggleMember(int64_t member) {
    // Removal is tried first, so a member can be taken out even when the crew is full or CanJoin
    // would now refuse. CanJoin comes before the size check, so a refused member gets one message,
    // not two.
    if (const auto found = std::ranges::find(crew, member); found != crew.end()) {
        crew.erase(found);
    } else if (!CanJoin(member)) {
        return false;
    } else if (crew.size() >= ExpeditionPoints::PetMaxCount) {
        VtString::MsgBox(FullCrewMessage());
        return false;
    } else {
        crew.push_back(member);
    }
    // Reached after adding and after removing, since both can change the buttons, the points and
    // the marks. Refusals return earlier and leave the window as it is.
    UpdateExpeditionState();
    return IsInCrew(member);
}

void VtUIWindowExpeditionMain::Ask(Ref_MessageBox newQuestion, int32_t price, Callback<> onPaid) {
    question = newQuestion;
    // Stored so that UpdateExpeditionState can tell when the question is out of date.
    askedIn = GetState();
    m_messageBox = VtString::MsgBox(question,
                                    OnOkYes(this,
                                            [price, onPaid] {
                                                // The balance is checked when the player agrees, not
                                                // when the question opens, because it may change in
                                                // between. If it is too low, onPaid is not called.
                                                if (!VtUtil::CheckBalance(Ref_PriceType::CASH, price)) return;
                                                ClickSound::SayPaid();
                                                onPaid();
                                            }),
                                    price);
}

void VtUIWindowExpeditionMain::CloseOldQuestion() {
    // The box may be showing a different question by now, so it is closed only if its id is still
    // the one asked here.
    if (m_messageBox && m_messageBox->IsShowState() && m_messageBox->CurrentMessageBoxID() == question)
        m_messageBox->CloseMsgBox();
    m_messageBox = nullptr;
}

void VtUIWindowExpeditionMain::OnButton_Start() {
    CheckCrew({this, [this] {
                   const eExploreState state = GetState();  // the season may have ended by now
                   // A free trip leaves at once, while a paid one asks about the price first. In
                   // any other state nothing is sent.
                   if (state == eExploreState::FreeExplorable) return SendExpedition();
                   if (state == eExploreState::CashExplorable)
                       Ask(Ref_MessageBox::Send_More_Balloon, ExpeditionPoints::ExpeditionCashPrice,
                           {this, [this] { SendExpedition(); }});
               }});
}

void VtUIWindowExpeditionMain::OnButton_Exploring() {
    // The kind is copied into the callback, so the answer doesn't depend on this window. The
    // request's last argument is true for this paid return and false for the normal one in
    // OnButton_Complete.
    Ask(Ref_MessageBox::Instant_Call_Balloon, ExpeditionPoints::InstantExploreCashPrice,
        [kind = Expedition().kind] { VtTask::Request(VtRequest::_CompleteExpedition(kind, true)); });
}

void VtUIWindowExpeditionMain::OnButton_Complete() {
    VtTask::Request(VtRequest::_CompleteExpedition(Expedition().kind, false));
}

void VtUIWindowExpeditionMain::ShowBox(size_t level) {
    // The ids come from ShowSeason, so nothing opens before it has found rewards. A level beyond
    // the list, or an item without a BoxId above 0, opens nothing either.
    const Row<DBC_ItemData> item =
        level < m_getRewardItemIds.size() ? DBC_ItemData::GetData(m_getRewardItemIds[level], false) : nullptr;
    const Row<DBC_BoxData> box = item && item->BoxId > 0 ? DBC_BoxData::GetData(item->BoxId, false) : nullptr;
    if (VtUIWindowTreasureBox* window = box ? VtUIMode::WindowTreaseurBox().Get() : nullptr)
        window->ShowTreasureBox(item, box, false, true);
}

// The count rewards have a window that opens directly, the develop reward is claimed at once, and
// the ranking is requested first. Any other value does nothing.
void VtUIWindowExpeditionMain::OpenReward(DisplayStateRewardType reward) {
    const ExpeditionKind kind = Expedition().kind;
    if (reward == DisplayStateRewardType::Count_Reward) {
        if (VtUIWindowExploreCountReward* window = VtUIWindowExploreCountReward::Get(kind)) window->OnShowWindow();
    } else if (reward == DisplayStateRewardType::Develop_Reward) {
        VtTask::Request(VtRequest::_ReceiveReward(kind, SeasonRewardType::Develop_Reward));
    } else if (reward == DisplayStateRewardType::Ranking_Reward) {
        VtTask::Request(VtRequest::_GetRanking(kind));
    }
}
