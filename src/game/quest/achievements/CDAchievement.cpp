/*
 * Merges achievement records from the live server or the developer mode into one dictionary of
 * shared entries. Both paths translate a record into the flags IsEnableComplete and
 * RewardComplete, which the rest of the class relies on. UpdateAchievementState then derives the
 * menu's alarm count and the timer from the whole dictionary, so it has to run after flags or
 * deadlines change. Periods of the live service arrive separately and are kept, so that they can
 * be applied again whenever records come in.
 */
#include "game/quest/achievements/CDAchievement.h"

#include "core/state/VtNetworkState.h"
#include "core/time/VtUtilTime.h"
#include "game/hud/CDMainMenu.h"
#include "game/quest/achievements/VtUIAchieveAlarm.h"
#include "game/server/IsLive.h"
#include "generated/data/DBC_AchieveInfoTable.h"
#include "generated/enums/Ref_StepType.h"
#include "generated/net/dbprogress.h"

DESCRIBE_EMPTY(CDAchievement, CDTimer)

namespace {

void SetStep(CDAchievementInfo& info, const CDAchievementStepInfo& step) {
    // Both callers get `info` from Take, which returns null for an id without a table row, so the
    // row is used without a check.
    const int64_t goal = info.AchievementData()->Value2;
    info.StepInfo = step;
    info.ProgressValue = step.ProgressValue;
    // With a goal of 0, the window would show "0 / 0" before the achievement is reached.
    info.CompleteValue = goal == 0 && !step.IsComplete ? 1 : goal;
}

// For the developer mode: sets an achievement's period from the table, whose dates are in the device's local time.
void SetLimitTimeByTable(CDAchievementInfo& info) {
    const Row<DBC_AchieveInfoTable> row = info.AchievementData();
    const std::optional<Date> start = Date::Parse(row->LimitTimeStart), end = Date::Parse(row->LimitTimeEnd);
    // The end date decides whether there is a limit. A start date alone is ignored, and an end
    // date without a start leaves the start at 0.
    info.IsUseTimeLimit = end.has_value();
    info.mStartLimitTime = end && start ? VtUtil::LocalToUtc(*start).ToUnixMilliseconds() : 0;
    info.mEndLimitTime = end ? VtUtil::LocalToUtc(*end).ToUnixMilliseconds() : 0;
}

}  // namespace

Row<DBC_AchieveInfoTable> CDAchievementInfo::AchievementData() const {
    return DBC_AchieveInfoTable::GetData(m_AchievementId, false);
}

float CDAchievementInfo::GetProgressValue() const {
    // Divides as double, because an integer division would cut 3 of 4 down to 0 instead of 0.75.
    // The result isn't capped: 5 of 4 gives 1.25.
    return CompleteValue == 0 ? 0 : float(double(ProgressValue) / double(CompleteValue));
}

void CDAchievement::SetByNimbo(const GetAchievementRes& res) {
    if (res.userAchievementInfo) SetByNimbo(*res.userAchievementInfo);
}

// Merges all maps of the record. If an id is in several maps, uses the last map's state.
void CDAchievement::SetByNimbo(const UserAchievementInfo& userAchievementInfo) {
    const UserAchievementInfo& info = userAchievementInfo;
    Dict<int32_t, UserAchievement> all;
    for (const auto* part : {&info.processingUserAchievementMap, &info.completedUserAchievementMap,
                             &info.rewardedUserAchievementMap, &info.endedUserAchievementMap})
        for (const auto& [key, record] : *part) all[record.achieveId] = record;
    // A single call for the merged records means a single OnChanged. Entries that the message
    // doesn't contain stay in the dictionary, unlike in SetByDB, which clears it first.
    SetAchievementInfo(all, false);
}

void CDAchievement::SetAchievementInfo(const Dict<int32_t, UserAchievement>& changes, bool needAlarm) {
    if (!IsLive()) return;
    List<int32_t> reached;
    for (const auto& [key, record] : changes) {
        const Info info = Take(record.achieveId);
        if (!info) continue;
        // The two flags exclude each other: COMPLETED means claimable, REWARDED means claimed, and
        // any other state clears both.
        info->IsEnableComplete = record.state == UserAchievement::STATE_COMPLETED;
        info->RewardComplete = record.state == UserAchievement::STATE_REWARDED;
        SetStep(*info, {record.progressId, record.progressValue, info->RewardComplete});
        if (info->IsEnableComplete) reached.push_back(record.achieveId);
    }
    if (needAlarm) ShowObtainAlarm(reached);
    // Has to run before UpdateAchievementState, which looks for the nearest deadline. Entries that
    // Take has just created have no period yet.
    UpdateLimiTimes_Nimbo();
    UpdateAchievementState();
    OnChanged();
}

void CDAchievement::SetByDB(const VtDBAchievement& record) {
    // Progress records go in first and complete ones second, so an id in both dictionaries ends up
    // with its complete record.
    m_AchievementInfoDict.clear();
    SetAchievementInfo(record.AchieveInfoProgressDict, false);
    SetAchievementInfo(record.AchieveInfoCompleteDict, false);
}

void CDAchievement::SetAchievementInfo(const Dict<int32_t, VtDBAchievementInfo>& changes, bool needAlarm) {
    List<int32_t> reached;
    for (const auto& [key, record] : changes) {
        const Info info = Take(record.m_AchievementId);
        if (!info) continue;
        const VtDBAchieveStepInfo step = record.StepInfo ? *record.StepInfo : VtDBAchieveStepInfo();
        info->RewardComplete = record.RewardComplete;
        // Here a complete step only means that the goal is reached, so the reward is claimable as
        // long as it hasn't been claimed.
        info->IsEnableComplete = step.IsComplete && !record.RewardComplete;
        SetStep(*info, {step.AchieveId, step.ProgressValue, step.IsComplete});
        // Shows a reached goal as full even if the record counted less: 3 of 10 becomes 10 of 10.
        // Must follow SetStep, which sets both values.
        if (step.IsComplete) info->ProgressValue = info->CompleteValue;
        SetLimitTimeByTable(*info);
        if (info->IsEnableComplete) reached.push_back(record.m_AchievementId);
    }
    if (needAlarm) ShowObtainAlarm(reached);
    UpdateAchievementState();
    OnChanged();
}

// Returns the player's data for an achievement, and creates it if necessary. For an unknown achievement, returns null.
CDAchievement::Info CDAchievement::Take(int32_t id) {
    // Checked before the dictionary is touched, because operator[] adds an empty pointer for a new
    // id, and the loops over the dictionary use the pointers without a check.
    if (!DBC_AchieveInfoTable::GetData(id, true)) return nullptr;
    Info& info = m_AchievementInfoDict[id];
    if (!info) info = std::make_shared<CDAchievementInfo>(CDAchievementInfo{.m_AchievementId = id});
    return info;
}

void CDAchievement::UpdateLimiTimes_Nimbo() {
    // Skips periods whose achievement isn't loaded yet. The list is kept, and SetAchievementInfo
    // for live records calls this method again, so those entries get their period later.
    for (const PeriodicEvent& period : periodicAchievementsTemp) {
        const Info info = GetAchievementInfo(period.id);
        if (!info) continue;
        info->IsUseTimeLimit = true;
        info->mStartLimitTime = period.startTime;
        info->mEndLimitTime = period.endTime;
    }
}

void CDAchievement::UpdateAchievementState() {
    int32_t completable = 0;
    std::optional<Date> firstEnd;
    for (const auto& [id, info] : m_AchievementInfoDict) {
        completable += info->IsEnableComplete;
        // An entry without a time limit has an end of 0, which is the start of 1970. It therefore
        // counts as past and can't set the timer, just like an expired one. With deadlines an hour
        // ago, in 2 hours and in 5 hours, the one in 2 hours wins.
        const Date end = Date::FromUnixMilliseconds(info->mEndLimitTime);
        if (end > VtNetworkState::CalculateServerUtcNow() && (!firstEnd || end < *firstEnd)) firstEnd = end;
    }
    CDMainMenu::Get()->SetAchievementAlarmCount(completable);
    if (firstEnd)
        InitTimer(VtNetworkState::PacketRecvServerTime, *firstEnd);
    else
        SetRealRemainTime(0);
}

List<int32_t> CDAchievement::UpdateCollectionProgressAchievement(int32_t bookId, int32_t progressValue) {
    List<int32_t> reached;
    for (const auto& [id, info] : m_AchievementInfoDict) {
        const Row<DBC_AchieveInfoTable> row = info->AchievementData();
        // For this step type, Value1 is the book's id and Value2 the progress to reach.
        if (row->StepType != Ref_StepType::COLLECT_PROGRESS || row->Value1 != bookId) continue;
        info->ProgressValue = progressValue;
        // Reports an achievement only once. With a goal of 10, a progress of 9 is just stored, 10
        // makes the reward claimable and returns the id, and 11 finds the flag already set.
        if (progressValue < row->Value2 || info->IsEnableComplete || info->RewardComplete) continue;
        info->IsEnableComplete = true;
        reached.push_back(id);
    }
    UpdateAchievementState();
    return reached;
}

void CDAchievement::SetRewarded(int32_t id) {
    const Info info = GetAchievementInfo(id);
    if (!info) return;
    // Clearing the flag takes the achievement out of the alarm count. Setting IsComplete too keeps
    // the step in line with the claimed state.
    info->IsEnableComplete = false;
    info->RewardComplete = info->StepInfo.IsComplete = true;
    UpdateAchievementState();
    OnChanged();
}

CDAchievement::Info CDAchievement::GetAchievementInfo(int32_t id) const {
    // Uses Find rather than operator[], so that asking for an unknown id doesn't add an empty
    // entry.
    const Info* info = m_AchievementInfoDict.Find(id);
    return info ? *info : nullptr;
}

bool CDAchievement::IsHasTitle() const {
    return std::ranges::any_of(m_AchievementInfoDict, [](const auto& entry) { return entry.second->RewardComplete; });
}

void CDAchievement::ShowObtainAlarm(const List<int32_t>& ids) {
    // Without an alarm object, the announcement is dropped; it isn't kept for later.
    if (VtUIAchieveAlarm* alarm = VtUIAchieveAlarm::instance.Get()) alarm->ShowObtainAlarm(ids);
}
