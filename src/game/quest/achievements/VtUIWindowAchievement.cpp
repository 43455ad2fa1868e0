/*
 * Lists unclaimed achievements on one tab and earned titles on the other, and sends the player's
 * claims and title choices as requests through VtTask. OnShowAfter sets up filters and tabs,
 * subscribes to the achievements' changes, and either requests the data or fills the lists at
 * once. UpdateAchieveList does the filling and records the filters' state, with which Refresh
 * compares. SetAchieveShortCut leaves a focus and filters for the next opening, and the first fill
 * uses up the focus.
 */
#include "game/quest/achievements/VtUIWindowAchievement.h"

#include "core/settings/Constants.h"
#include "core/state/VtNetworkState.h"
#include "core/tasks/VtTask.h"
#include "data/indexes/VtUtilTestData.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Toggle.h"
#include "game/platform/VtPlatformMgr.h"
#include "game/player/CDUser.h"
#include "game/quest/achievements/AchievementRow.h"
#include "game/quest/achievements/CDAchievement.h"
#include "game/quest/achievements/VtRequestAchievement.h"
#include "game/quest/achievements/VtUILayoutTitleNameSlot.h"
#include "generated/data/DBC_AchieveInfoTable.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Type_AchieveFilterType.h"
#include "ui/layout/ListRows.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"
#include "ui/window/WindowReturn.h"

DESCRIBE(VtAchievementFilter, void, FIELD(Btn_Toggle_Quest), FIELD(Btn_Toggle_NPC), FIELD(Btn_Toggle_Collection),
         FIELD(Btn_Toggle_Mission))
DESCRIBE(VtUIWindowAchievement, VtUIWindow, FIELD(AchieveScrollView), FIELD(AchieveTitleScrollView), FIELD(NoneLeft),
         FIELD(Sprite_NoAchieve), FIELD(Label_Cnt_Gold), FIELD(Label_Cnt_Silver), FIELD(Label_Cnt_Bronze),
         FIELD(Toggle_Achievement), FIELD(Toggle_TitleNames), FIELD(Btn_Google), FIELD(Filter_Achievement),
         FIELD(Filter_Title))
HANDLERS(VtUIWindowAchievement, HANDLER(Refresh), HANDLER(OnClickGoogleAchievementList))

namespace {

using Infos = std::vector<CDAchievement::Info>;

bool IsShown(const CDAchievementInfo& info) {
    if (!VtUtil::IsDBCShow(true, info.AchievementData()->IsTestData)) return false;
    // The time limit matters only until the goal is reached: claimable and claimed achievements
    // stay listed after it ends.
    if (info.IsEnableComplete || info.RewardComplete || !info.IsUseTimeLimit) return true;
    const int64_t now = VtNetworkState::CalculateServerUtcNow().ToUnixMilliseconds();
    // Both ends count, by the server's clock: a limit from 1000 to 2000 includes 2000 but not
    // 2001.
    return info.mStartLimitTime <= now && now <= info.mEndLimitTime;
}

Infos ListShown(const CDAchievement& achievements, bool isRewarded, const VtAchievementFilter& filter) {
    Infos shown;
    for (const auto& [id, info] : achievements.AchievementInfoDict())
        if (info->RewardComplete == isRewarded && IsShown(*info) &&
            filter.CheckFilter(info->AchievementData()->AchieveFilterType))
            shown.push_back(info);
    // The later sorts by progress and by grade are stable too, so SortIndex still decides between
    // equals.
    std::ranges::stable_sort(shown, {}, [](const auto& info) { return info->AchievementData()->SortIndex; });
    return shown;
}

// Sorts achievements into four groups: claimable, in progress (the most complete first), not begun, and secret.
void SortByProgress(Infos& achievements) {
    // Pairs compare by group first, then by the second value. Progress of 0.8 gives (1, -0.8),
    // which comes before (1, -0.3). Because the claimable case is tested first, a secret
    // achievement moves from the last group to the first once it can be claimed.
    std::ranges::stable_sort(achievements, {}, [](const auto& info) {
        if (info->IsEnableComplete) return std::pair(0, 0.0f);
        if (info->AchievementData()->IsSecret) return std::pair(3, 0.0f);
        return info->ProgressValue > 0 ? std::pair(1, -info->GetProgressValue()) : std::pair(2, 0.0f);
    });
}

}  // namespace

std::array<bool, 4> VtAchievementFilter::ShownKinds() const {
    // A toggle that the layout leaves out counts as on, so its kind can't be hidden.
    const auto isOn = [](const Ref<Toggle>& toggle) { return !toggle || toggle->GetValue(); };
    return {isOn(Btn_Toggle_Quest), isOn(Btn_Toggle_NPC), isOn(Btn_Toggle_Collection), isOn(Btn_Toggle_Mission)};
}

bool VtAchievementFilter::CheckFilter(Type_AchieveFilterType type) const {
    // The subtraction is unsigned, so a type just below AT_QUEST wraps to a huge number. The test
    // for less than 4 thus rejects types on both sides of the range.
    const size_t kind = size_t(type) - size_t(Type_AchieveFilterType::AT_QUEST);
    return kind < 4 && ShownKinds()[kind];
}

void VtAchievementFilter::SetShortCut(Type_AchieveFilterType type) {
    using enum Type_AchieveFilterType;
    VtUtil::SetToggle(Btn_Toggle_Quest.Get(), type == AT_QUEST);
    VtUtil::SetToggle(Btn_Toggle_NPC.Get(), type == AT_NPC);
    VtUtil::SetToggle(Btn_Toggle_Collection.Get(), type == AT_COLLECTION || type == Max);
    VtUtil::SetToggle(Btn_Toggle_Mission.Get(), type == AT_MISSION);
}

void VtAchievementFilter::ShowAll() {
    for (const auto& toggle : {Btn_Toggle_Quest, Btn_Toggle_NPC, Btn_Toggle_Collection, Btn_Toggle_Mission})
        VtUtil::SetToggle(toggle.Get(), true);
}

void VtUIWindowAchievement::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    // With a focus, the filters have just been set for it. On a return to the window, they stay as
    // they were.
    if (!focusAchieveId && !WindowReturn::IsNow()) {
        // Resets the filters if SetAchieveShortCut has set them. Also resets the achievements' filter if it hides a
        // reward that can be claimed.
        const bool isOver = std::exchange(isFilteredForFocus, false);
        if (isOver || HidesReward()) Filter_Achievement.ShowAll();
        if (isOver) Filter_Title.ShowAll();
    }
    // On a return without a focus, the tab that was selected before stays selected.
    if (!WindowReturn::IsNow() || focusAchieveId) {
        VtUtil::SetToggle(Toggle_Achievement.Get(), !showTitleTabFirst);
        VtUtil::SetToggle(Toggle_TitleNames.Get(), showTitleTabFirst);
    }
    const VtPlatformMgr* platform = VtPlatformMgr::Get();
    VtUtil::SetActive(Btn_Google.Get(), platform && platform->IsGoogleGameLogin());
    CDUser* me = CDUser::Mine();
    if (!me) return;
    // Must come before the early return below: if the data isn't loaded yet, the lists are filled
    // through this callback.
    me->Achievement->OnChanged.AddOnce({this, &VtUIWindowAchievement::UpdateAchieveList});
    if (!me->Achievement->IsLoaded()) {
        VtTask::Request(VtRequest::GetAchievementMap(false));
        return;
    }
    Constants::Success_Update_Collection_Achieve = false;
    me->CheckCollectionAchievement(false, false);
    UpdateAchieveList();
}

bool VtUIWindowAchievement::HidesReward() const {
    const CDUser* me = CDUser::Mine();
    return me && std::ranges::any_of(me->Achievement->AchievementInfoDict(), [this](const auto& entry) {
               const CDAchievementInfo& info = *entry.second;
               return info.IsEnableComplete &&
                      !Filter_Achievement.CheckFilter(info.AchievementData()->AchieveFilterType);
           });
}

void VtUIWindowAchievement::OnHideBefore() {
    VtUIWindow::OnHideBefore();
    // Without this, the next opening would repeat an old choice of tab or focus.
    // isFilteredForFocus stays set, because the next OnShowAfter needs it to undo the shortcut's
    // filters.
    showTitleTabFirst = false;
    focusAchieveId = 0;
}

void VtUIWindowAchievement::ShowTitleNamesTab() {
    const CDUser* me = CDUser::Mine();
    showTitleTabFirst = me && me->Achievement->IsHasTitle();
    // If the window is hidden, OnShowAfter reads the flag later and selects the tab.
    if (showTitleTabFirst && IsShowWindow()) VtUtil::SetToggle(Toggle_TitleNames.Get(), true);
}

void VtUIWindowAchievement::SetAchieveShortCut(int32_t id, bool isRewarded) {
    const Row<DBC_AchieveInfoTable> row = DBC_AchieveInfoTable::GetData(id, true);
    (isRewarded ? Filter_Title : Filter_Achievement)
        .SetShortCut(row ? row->AchieveFilterType : Type_AchieveFilterType::Max);
    focusAchieveId = id;
    isFilteredForFocus = true;
    showTitleTabFirst = isRewarded;
    // Comes last, because OnShowAfter and UpdateAchieveList read the fields set above.
    VtUIMode::Begin(eVtUIMode::Achievement, VtUIMode::useWindowTask);
}

void VtUIWindowAchievement::UpdateAchieveList() {
    const CDUser* me = CDUser::Mine();
    // While the window is hidden, this returns before the focus is taken, so a focus meant for the
    // opening survives.
    if (!me || !IsShowWindow()) return;
    shownKinds = {Filter_Achievement.ShownKinds(), Filter_Title.ShownKinds()};
    // Takes the focus only once, so later updates neither highlight the achievement nor scroll to
    // it again.
    const int32_t focusId = std::exchange(focusAchieveId, 0);
    Infos achievements = ListShown(*me->Achievement, false, Filter_Achievement);
    SortByProgress(achievements);
    FillList<AchievementRow>(AchieveScrollView.Get(), WindowReturn::IsNow(), achievements, focusId);
    VtUtil::SetActive(NoneLeft.Get(), achievements.empty());

    Infos titles = ListShown(*me->Achievement, true, Filter_Title);
    // Puts the highest grade first: grade 2, counted as gold below, comes before grade 1, silver.
    std::ranges::stable_sort(titles, std::greater(), [](const auto& info) { return info->AchievementData()->Grade; });
    FillList<AchievementRow>(AchieveTitleScrollView.Get(), WindowReturn::IsNow(), titles, focusId);
    VtUtil::SetActive(Sprite_NoAchieve.Get(), titles.empty());

    // Counts all titles that the player has earned, including those that the filter hides.
    std::array<int32_t, 3> counts{};
    // The cast turns a negative grade into a large number, so the one comparison with 3 keeps
    // every index inside the array.
    for (const auto& [id, info] : me->Achievement->AchievementInfoDict())
        if (const uint32_t grade = uint32_t(info->AchievementData()->Grade); info->RewardComplete && grade < 3)
            ++counts[grade];
    VtUtil::SetLabelText(Label_Cnt_Bronze.Get(), std::to_string(counts[0]));
    VtUtil::SetLabelText(Label_Cnt_Silver.Get(), std::to_string(counts[1]));
    VtUtil::SetLabelText(Label_Cnt_Gold.Get(), std::to_string(counts[2]));
    EventExecuteUpdateInfo();
    if (focusId == 0) return;
    // Searches both lists, because the achievement is in the first before its reward is claimed
    // and in the second afterwards.
    for (VtUILayoutScrollView* list : {AchieveScrollView.Get(), AchieveTitleScrollView.Get()})
        ScrollToFirst<AchievementRow>(list, [=](const auto& row) { return row.info->m_AchievementId == focusId; });
}

void VtUIWindowAchievement::EventExecuteTitleButtonChange() {
    if (!AchieveTitleScrollView) return;
    // Updates the buttons in place. Wearing a title changes neither the order nor the content of
    // the lists, so they needn't be filled again.
    for (VtUILayoutTitleNameSlot* slot : AchieveTitleScrollView->FindDrawItems<VtUILayoutTitleNameSlot>(true, false))
        slot->CheckButtonUpdate();
}

void VtUIWindowAchievement::SetAchieveComplete(int32_t id) {
    VtTask::Request(VtRequest::Req_AchieveComplete(id), false, std::to_string(id));
}

void VtUIWindowAchievement::SetUseAchieveTitle(int32_t id) { VtTask::Request(VtRequest::Req_UseAchieveTitle(id)); }

bool VtUIWindowAchievement::CheckPrecedeAchieve(const CDAchievementInfo& info) {
    const Row<DBC_AchieveInfoTable> row = info.AchievementData();
    // A ReqAchieveId below 1 means that no earlier achievement is required. A missing table row
    // passes as well.
    if (!row || row->ReqAchieveId < 1) return true;
    const CDUser* me = CDUser::Mine();
    const CDAchievement::Info before = me ? me->Achievement->GetAchievementInfo(row->ReqAchieveId) : nullptr;
    // Without a player or an entry for the earlier achievement, the requirement counts as not met.
    return before && before->StepInfo.IsComplete;
}

// Fills the lists again, but only if the filters have changed. The filters' toggles also call this function when
// nothing has changed. Filling the lists would then remove the highlight from an achievement.
void VtUIWindowAchievement::Refresh() {
    // Compares all eight toggles, four for each tab, so a change on one tab fills both lists
    // again.
    const bool isChange = shownKinds != std::array{Filter_Achievement.ShownKinds(), Filter_Title.ShownKinds()};
    if (isChange) UpdateAchieveList();
}

void VtUIWindowAchievement::OnClickGoogleAchievementList() {
    // OnShowAfter activates Btn_Google only if the player is logged in to Google when the window
    // opens.
    if (VtPlatformMgr* platform = VtPlatformMgr::Get()) platform->Google_Achivements_ShowPopup();
}
