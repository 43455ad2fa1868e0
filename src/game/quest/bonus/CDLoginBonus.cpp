/*
 * Takes the weekly login bonus from the check-in reply to its window, and makes the next check-in
 * due when a day ends. The two SetBy functions refill rewardList and curResult, and open the
 * window if the reply brings a reward. The flag dailyReset links the timer to the check-in: at
 * midnight the timer only sets the flag, and a later window event on the home screen acts on it.
 * Those events arrive only after SetEventCallback has been called.
 */
#include "game/quest/bonus/CDLoginBonus.h"

#include <ranges>

#include "core/state/VtGameStatus.h"
#include "core/tasks/AsTask.h"
#include "core/tasks/VtTask.h"
#include "core/time/VtUtilTime.h"
#include "data/text/VtString.h"
#include "game/pet/expedition/CDVoyage.h"
#include "game/player/CDUser.h"
#include "game/quest/bonus/PromotionTables.h"
#include "game/quest/bonus/VtUIWindowLoginBonusWeekly.h"
#include "game/startup/VtTask_HomeStart.h"
#include "game/tutorial/CDTutorial.h"
#include "generated/data/DBC_DailyReward.h"
#include "generated/data/DBC_DataVersion.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/net/localprogress.h"
#include "ui/window/VtUIMode.h"

DESCRIBE_EMPTY(CDLoginBonus, Context)

namespace {

// Each bonus waits until the window of the previous bonus is closed. This runs outside the request queue, so that other
// server requests don't have to wait.
Routine ShowOtherBonuses() {
    co_await VtTask_Base::Run(std::make_shared<VtTask_LoginBonusMonthly>(), nullptr);
    co_await VtTask_Base::Run(std::make_shared<VtTask_LoginBonusRetention>(), nullptr);
}
Routine CheckIn() {
    co_await VtTask_Base::Run(std::make_shared<VtTask_LoginBonus>(), nullptr);
    VtTask::StartRoutine(ShowOtherBonuses());
}

// Waits until the windows for a quest's result and a new level are closed, and then does the daily check-in. If the
// player has left the home screen, dailyReset stays true, and the check-in happens later.
Routine CheckInAgain() {
    while (VtTask::CanAddTask() || VtUIMode::WindowQuestResult().IsShown() || VtUIMode::WindowLevelUpResult().IsShown())
        co_await NextFrame();
    const CDUser* me = CDUser::Mine();
    // The flag is tested last, so that it is cleared only when the check-in really follows.
    // Several window events may each have started this routine; the first to get here takes the
    // flag, and the others end.
    if (!me || VtUIMode::Current() != eVtUIMode::Room || !std::exchange(me->LoginBonus->dailyReset, false)) co_return;
    VtTask::AddTaskAtNext(AsTask(CheckIn()));
}

}  // namespace

CDLoginBonus::~CDLoginBonus() {
    // The event holds a pointer to this object, so the handler must be gone before the object is.
    if (isListening)
        VtUIGlobalWindowMgr::OnEvent_ShowHideBatchProcessingAfter.Remove(
            {this, &CDLoginBonus::OnEvent_ShowHideBatchProcessingAfter});
}

void CDLoginBonus::SetByNimbo(const CheckInGamePromotionRes& res) {
    curResult.reset();
    rewardList.clear();
    const UserPromotionHistory* claim = FindClaim(res.rewards, PromotionMaster::PromotionType::daily);
    // Without a claim, the window stays closed and dayNum keeps its earlier value.
    hasReceived = !claim;
    if (!claim) return;
    dayNum = ReadLoopDay(*claim).value_or(-1);
    // Valid days are 0 to 6. A count of 7 or an unreadable one becomes -1, so that no day is
    // marked as today.
    if (dayNum < 0 || dayNum >= MaxDayCount) dayNum = -1;
    if (const List<PromotionReward>* table = res.dailyRewardMaster.Find(claim->promotionSeq)) {
        // The place in the server's list decides the day here; the entries aren't sorted.
        for (const PromotionReward& reward : *table | std::views::take(MaxDayCount))
            rewardList.emplace_back(reward, int32_t(rewardList.size()));
        const PromotionReward* today = table->At(dayNum);
        curResult.emplace(dayNum, claim->rewardItemId, claim->rewardAmount, today ? GetTitle(*today) : "");
    }
    ShowWindow();
}

void CDLoginBonus::SetByClient(const RES_LOGINBONUS& res) {
    dayNum = res.m_Day >= 0 && res.m_Day < MaxDayCount ? res.m_Day : -1;
    hasReceived = !res.m_HasReward;
    curResult.reset();
    rewardList.clear();
    std::vector<Row<DBC_DailyReward>> rows(DBC_DailyReward::GetAll().begin(), DBC_DailyReward::GetAll().end());
    // GetAll's rows are copied so that they can be sorted. Rows with the same day keep their
    // order.
    std::ranges::stable_sort(rows, {}, &DBC_DailyReward::DailyRewDay);
    for (const Row<DBC_DailyReward> row : rows | std::views::take(MaxDayCount)) {
        const CDLoginBonusRewardInfo& day = rewardList.emplace_back(*row);
        // The place in the list is compared, not the row's own day: with dayNum 2, the third row
        // matches, since 3 - 1 = 2. If dayNum is -1, no row matches and curResult stays empty.
        if (std::ssize(rewardList) - 1 != dayNum) continue;
        curResult.emplace(dayNum, res.m_ItemID, res.m_ItemAmount, row->GetRewDesc());
        // Without an item ID in the reply, the row's reward is used, which needn't be an item.
        if (res.m_ItemID == 0) curResult->reward = day.reward;
    }
    if (!hasReceived) ShowWindow();
    // The timer is set again after each reply, even one without a reward, because it covers only
    // one midnight.
    WaitForNextDay();
}

// Starts a timer until midnight. WaitEndTime is cleared first, since SetUpdateTimer ignores an unchanged end time.
void CDLoginBonus::WaitForNextDay() {
    nextDay.WaitEndTime = {};
    const auto begin = [this] {
        dailyReset = true;
        CDVoyage::Get()->StartDay();
    };
    // Both the clock and the timer use Korean time. At 23:50 this gives a wait of ten minutes, and
    // at exactly 00:00 a whole day.
    const Date midnight = VtTimeSystem::KstNow().StartOfDay() + std::chrono::days(1);
    nextDay.SetUpdateTimer(midnight, {this, begin}, eStandardTime::Kst);
}

void CDLoginBonus::ShowWindow() const {
    if (VtUIWindowLoginBonusWeekly* window = VtUIMode::WindowLoginBonusWeekly()) window->ShowWindow();
}

void CDLoginBonus::MasterDataVersionCheck() {
    const Row<DBC_DataVersion> own = DBC_DataVersion::GetData(1, false);
    // Nothing is compared while the server's version is still empty or the table has no row 1. In
    // the message, S marks the server's version and C the device's.
    if (own && !VtGameStatus::mDataVersion.empty() && own->Version != VtGameStatus::mDataVersion)
        VtString::MsgBoxAddString(Ref_MessageBox::Data_different,
                                  Format("\nS{0}\nC{1}", VtGameStatus::mDataVersion, own->Version));
}

void CDLoginBonus::SetEventCallback() {
    // A second call must not add the handler again, since the destructor removes it only once.
    if (std::exchange(isListening, true)) return;
    VtUIGlobalWindowMgr::OnEvent_ShowHideBatchProcessingAfter.Add(
        {this, &CDLoginBonus::OnEvent_ShowHideBatchProcessingAfter});
}

void CDLoginBonus::OnEvent_ShowHideBatchProcessingAfter(const std::string&, const VtUIModeArgs& args) {
    const CDUser* me = CDUser::Mine();
    const bool isFree = args.CurrentMode == eVtUIMode::Room && VtGameStatus::Get() == eVtGameStatus::Playing;
    // The flag is only read here. CheckInAgain clears it after its wait, so a check-in that can't
    // start yet isn't lost.
    if (!dailyReset || !isFree || !me || !me->Tutorial->isTutorialComplete_MainRoom()) return;
    VtTask::StartRoutine(CheckInAgain());
}
