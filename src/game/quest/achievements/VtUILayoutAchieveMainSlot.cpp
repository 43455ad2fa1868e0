/*
 * Fills a list row from its AchievementRow when the list spawns it, and clears the row's timer,
 * indicator and reward when the list takes it back. OnSpawnedDrawItem passes the achievement to
 * SetAchieveMainSlot, which sets the fixed parts and then starts ShowRemainTime. That method
 * schedules itself again until the time limit has passed. A tap on the reward button goes to the
 * achievements window, which sends the request.
 */
#include "game/quest/achievements/VtUILayoutAchieveMainSlot.h"

#include "core/state/VtNetworkState.h"
#include "core/time/VtUtilTime.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Sprite.h"
#include "game/items/rewards/VtUIRewardInfoSetter.h"
#include "game/quest/achievements/AchievementRow.h"
#include "game/quest/achievements/CDAchievement.h"
#include "game/quest/achievements/VtUIWindowAchievement.h"
#include "generated/data/DBC_AchieveInfoTable.h"
#include "generated/enums/eVtUISubState.h"
#include "generated/enums/Ref_GameString.h"
#include "net/RewardColumns.h"
#include "ui/layout/RowIndicator.h"
#include "ui/widgets/VtUISubState.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUILayoutAchieveMainSlot, VtUILayoutDrawItem, FIELD(Slot_Body), FIELD(Icon_Medal), FIELD(Label_Title),
         FIELD(Label_Info), FIELD(Label_Status_Value), FIELD(Label_TimeInfo), FIELD(Progress_Status), FIELD(RewardInfo),
         FIELD(SubState), FIELD(ColorTimeNormal), FIELD(ColorTimeAlarm))
HANDLERS(VtUILayoutAchieveMainSlot, HANDLER(OnClickGetReward))

using VtUtil::SetLabelText;

// The key for ShowRemainTime's scheduled calls, by which OnDespawnedDrawItem cancels them.
static constexpr std::string_view Countdown = "Countdown";

eVtLayoutSpawnResult VtUILayoutAchieveMainSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    AchievementRow* data = GetDrawData<AchievementRow>();
    // Comes before the null check, so that a row without data also has its indicator set.
    ShowIndicator(Slot_Body.Get(), TakeIndicator(data));
    if (data) SetAchieveMainSlot(*data->info);
    EventExecuteUpdateInfo();
    return eVtLayoutSpawnResult::None;
}

void VtUILayoutAchieveMainSlot::OnDespawnedDrawItem() {
    VtUILayoutDrawItem::OnDespawnedDrawItem();
    // Otherwise a pending call could still run after the row has left the list.
    CancelCalls(Countdown);
    ShowIndicator(Slot_Body.Get(), eVtIndicatorOption::None);
    if (RewardInfo) RewardInfo->DespawnObject();
}

void VtUILayoutAchieveMainSlot::SetAchieveMainSlot(const CDAchievementInfo& info) {
    using enum eVtUISubState;
    const Row<DBC_AchieveInfoTable> row = info.AchievementData();
    const bool isHidden = row->IsSecret && !info.IsEnableComplete;
    // The first match wins: a claimable achievement with a time limit looks complete, and a hidden
    // one with a time limit looks hidden.
    if (SubState)
        SubState->SetState(info.IsEnableComplete ? Achievement_Complete
                           : isHidden            ? Achievement_Hidden
                           : info.IsUseTimeLimit ? Achievement_Limited
                                                 : Achievement_Normal,
                           true);
    VtUtil::SetSpriteName(Icon_Medal.Get(), isHidden ? "icon_medal_hidden" : row->IconId);
    SetLabelText(Label_Title.Get(), row->GetAchieveName());
    SetLabelText(Label_Info.Get(), row->GetAchieveDescription());
    // For example, 1200 of 5000 reads "1,200 / 5,000".
    SetLabelText(Label_Status_Value.Get(),
                 isHidden ? "?" : Format("{0:#,0} / {1:#,0}", info.ProgressValue, info.CompleteValue));
    if (Progress_Status) Progress_Status->SetValue(isHidden ? 0 : info.GetProgressValue());
    const List<Reward> rewards = isHidden ? List<Reward>() : GetRewards(*row);
    // Shows the first reward alone. An empty list, as for a hidden achievement, clears the widget,
    // so that a reused row keeps no old reward.
    if (RewardInfo) rewards.empty() ? RewardInfo->Clear() : RewardInfo->SetReward(rewards[0]);
    ShowRemainTime();
}

void VtUILayoutAchieveMainSlot::ShowRemainTime() {
    const AchievementRow* data = GetDrawData<AchievementRow>();
    if (!data || !data->info->IsUseTimeLimit || !Label_TimeInfo) return;
    const Date end = Date::FromUnixMilliseconds(data->info->mEndLimitTime);
    // The cast drops fractions, so with 0.9 seconds left the result is 0 and the limit already
    // reads as expired.
    const int64_t seconds =
        std::chrono::duration_cast<std::chrono::seconds>(end - VtNetworkState::CalculateServerUtcNow()).count();
    // The alarm covers the last hour: 3600 seconds left gives the alarm color, 3601 doesn't, and
    // neither does an expired limit.
    const bool isAlarm = seconds >= 1 && seconds <= 3600;
    Label_TimeInfo->SetColor(isAlarm ? ColorTimeAlarm : ColorTimeNormal);
    Label_TimeInfo->SetText(seconds >= 1 ? Text(VtUtil::GetLabelTime(seconds))
                                         : VtString::Get(Ref_GameString::Time_Expired));
    // In the last hour the label is refreshed ten times as often. After the limit nothing more is
    // scheduled.
    if (seconds >= 1) CallLater(isAlarm ? 0.1f : 1, [this] { ShowRemainTime(); }, Countdown);
}

void VtUILayoutAchieveMainSlot::OnClickGetReward() {
    const AchievementRow* data = GetDrawData<AchievementRow>();
    if (!data || !data->info->IsEnableComplete) return;
    if (VtUIWindowAchievement* window = VtUIMode::WindowAchievementMain())
        window->SetAchieveComplete(data->info->m_AchievementId);
}
