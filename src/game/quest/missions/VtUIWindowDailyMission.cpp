/*
 * Builds the mission list from CDDailyMissionMain and plays the effects of claims. Refresh makes
 * new CDDailyMission objects from the stored board, whereas a successful claim changes the
 * existing object in place, so the rows keep their order until the next refresh. The flag
 * useShotCut covers a visit to a mission's place: it keeps the list filled while the window is
 * hidden and lets the next showing restore the scroll position.
 */
#include "game/quest/missions/VtUIWindowDailyMission.h"

#include "core/settings/Constants.h"
#include "core/settings/VtServerConstants.h"
#include "core/tasks/VtTask.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "game/items/rewards/VtUIRewardInfoSetter.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/quest/book/FinishedQuest.h"
#include "game/quest/book/QuestActions.h"
#include "game/quest/missions/CDDailyMission.h"
#include "game/quest/missions/CDDailyMissionMain.h"
#include "game/quest/missions/VtRequestMission.h"
#include "game/quest/missions/VtUILayoutDailyMissionSlot.h"
#include "generated/data/DBC_DailyMissionInfoTable.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Ref_UIString.h"
#include "ui/common/MessageBoxAnswers.h"
#include "ui/layout/ListRows.h"
#include "ui/widgets/VtUISmallWidgets.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowDailyMission, VtUIWindow, FIELD(MissionScrollView), FIELD(RewardItems), FIELD(Label_Title))
HANDLERS(VtUIWindowDailyMission, HANDLER(OnClickGetResult))

namespace {

// The order of the missions: claimable ones come first, and rewarded ones last.
int32_t GroupOf(const CDDailyMission& mission) {
    using enum CDDailyMission::DailyMissionState;
    return mission.CurrentState == PROGRESSING ? 1 : mission.CurrentState == REWARDED ? 2 : 0;
}

// The reply replaces the board and raises OnNewBoard, which refreshes the window if it is still
// shown.
void AskForBoard() { VtTask::Request(VtRequest::_GetDailyMission()); }

}  // namespace

bool VtUIWindowDailyMission::IsReturning() {
    const CDUser* me = CDUser::Mine();
    return me && me->Profile->RetentionType() > 0;
}

void VtUIWindowDailyMission::OnShowBefore() {
    VtUIWindow::OnShowBefore();
    if (!Label_Title) return;
    Label_Title->stringID = IsReturning() ? Ref_UIString::Title_Mission_Event : Ref_UIString::Title_Mission_Today;
    Label_Title->SettingLabel();
}

void VtUIWindowDailyMission::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    SetContext(CDDailyMissionMain::Get());
    CDDailyMissionMain::Get()->OnNewBoard.AddOnce({this, &VtUIWindowDailyMission::Refresh});
    Refresh();
    // Cleared after Refresh has read it, so the scroll position is kept for one return from a
    // shortcut and not for later refreshes.
    useShotCut = false;
    if (!CDDailyMissionMain::Get()->IsLimitTime()) AskForBoard();  // a new day has begun
}

void VtUIWindowDailyMission::OnUpdateUI() {
    VtUIWindow::OnUpdateUI();
    CDDailyMissionMain& today = *CDDailyMissionMain::Get();
    // Once the time has run out, the text stays at expired until a refresh or new data from the
    // server updates it.
    if (today.IsLimitTime()) today.UpdateRemainTime();
}

void VtUIWindowDailyMission::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    // After a shortcut the rows stay, so that the list can reopen at the same place.
    if (useShotCut) return;
    MissionDataList.clear();
    if (MissionScrollView) MissionScrollView->ClearLayout();
}

void VtUIWindowDailyMission::Refresh() {
    if (!IsShowWindow()) return;
    CDDailyMissionMain& today = *CDDailyMissionMain::Get();
    today.UpdateRemainTime();
    MissionDataList.clear();
    for (const auto& [id, step] : today.Missions()) MissionDataList.push_back(std::make_shared<CDDailyMission>(step));
    std::erase_if(MissionDataList, [](const auto& mission) {
        return mission->CurrentState == CDDailyMission::DailyMissionState::EXPIRED;
    });
    // Sorts by pairs: a claimable mission at place 4 gives (0, 4) and comes before an open one at
    // place 1, which gives (1, 1).
    std::ranges::stable_sort(MissionDataList, {},
                             [](const auto& mission) { return std::pair(GroupOf(*mission), mission->boardId); });
    // Reading the flag also clears it. If it was set, the old scroll position isn't kept even
    // after a shortcut, because claimable missions are now at the top.
    const bool isNew = std::exchange(Constants::DAILYMISSON_ISUPDATED, false);
    FillList<VtUILayoutDailyMissionSlot::ItemSlotData>(MissionScrollView.Get(), useShotCut && !isNew, MissionDataList);
    SetTotalRewardData();
    EventExecuteUpdateInfo();
}

void VtUIWindowDailyMission::SetTotalRewardData() {
    const CDDailyMissionMain& today = *CDDailyMissionMain::Get();
    ShowRewards(RewardItems, today.TotalRewards, nullptr,
                IsReturning() ? VtServerConstants::Get().MISSIONBOARD_NEW_RETURN_REWARD_RATE() : 1);
    for (const Ref<VtUIRewardInfoSetter>& reward : RewardItems)
        if (reward) reward->SetActive_EffectGroup(today.IsEnableComplete());
}

void VtUIWindowDailyMission::PlayRewardAction(int32_t missionId, FinishedQuest& done) {
    const auto mission =
        std::ranges::find(MissionDataList, missionId, [](const auto& known) { return known->missionId; });
    const UserDailyMissionStep* step = CDDailyMissionMain::Get()->Missions().Find(missionId);
    if (mission == MissionDataList.end() || !step || !MissionScrollView) return;
    (*mission)->SetByDB(*step);
    (*mission)->CurrentState = CDDailyMission::DailyMissionState::COMPLETEDEFFECT;
    SetTotalRewardData();
    for (VtUILayoutDailyMissionSlot* slot : MissionScrollView->FindDrawItems<VtUILayoutDailyMissionSlot>(true, false))
        if (slot->Mission() == mission->get()) return slot->PlayReward(done);
    // If no row is found for the mission, the gains fly from the window's own position.
    done.gains.Fly(GetNode().GetPosition());
}

void VtUIWindowDailyMission::OnClickShortCut(const CDDailyMission& mission) {
    const Row<DBC_DailyMissionInfoTable> row = mission.Data();
    if (!row) return;
    // Set before the place opens, because that may hide this window, and OnHideAfter would then
    // clear the list.
    useShotCut = true;
    QuestActions::OpenMissionPlace(*row, mission.progressValue, mission.targetValue);
}

void VtUIWindowDailyMission::OnClickGetResult() {
    // Tests the current time first, so that no claim is sent after the day's end. The player is
    // offered the new missions instead.
    if (CDDailyMissionMain::Get()->UpdateRemainTime())
        VtTask::Request(VtRequest::_GetDailyMission_TotalReward());
    else
        VtString::MsgBox(Ref_MessageBox::MissionBoard_GetRewFail_TimeOut, OnOkYes(this, AskForBoard));
}
