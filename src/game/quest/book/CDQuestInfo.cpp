/*
 * Turns a quest's record into steps, summed progress, a time limit and a place in the HUD's order.
 * SetByDB builds everything from a record, while UpdateStepTypeGiveItem later refreshes only the
 * item counts and the sums. The limit comes from the quest's table row or from a periodic event,
 * which overrides it when applied afterwards.
 */
#include "game/quest/book/CDQuestInfo.h"

#include "core/state/VtNetworkState.h"
#include "game/player/CDUser.h"
#include "game/player/Saturate.h"
#include "game/quest/book/CDQuestStepInfo.h"
#include "game/server/IsLive.h"
#include "generated/data/DBC_QuestInfoTable.h"
#include "generated/data/DBC_QuestStepTable.h"
#include "generated/enums/Ref_StepType.h"
#include "generated/enums/Type_QuestType.h"
#include "generated/net/quest.h"

DESCRIBE_EMPTY(CDQuestInfo, Context)

bool CDQuestInfo::SetByDB(const UserQuest& record) {
    const bool isRewarded = record.state == UserQuest::STATE_REWARDED;
    // The steps go into a local list first, so that an unknown step can end the method before any
    // member has changed.
    List<std::shared_ptr<CDQuestStepInfo>> steps = List<std::shared_ptr<CDQuestStepInfo>>::Empty();
    for (const UserQuestStep& stepRecord : record.userQuestSteps) {
        if (stepRecord.stepId == 0) continue;
        auto step = std::make_shared<CDQuestStepInfo>();
        step->SetByDB(stepRecord);
        if (!step->StepData()) return false;
        // The steps of a finished quest stay done, even if the player no longer has the items.
        if (isRewarded && step->IsGiveItemStep()) step->SetGiveItemCount(INT32_MAX);
        steps.push_back(std::move(step));
    }
    QuestStepInfoList = std::move(steps);
    m_QuestId = record.questId;
    m_State = record.state;
    IsNew = record.readState == UserQuest::UNREAD_STATE;
    // Clears the limit of an earlier record, because SetLimit returns without setting one if the
    // row has no current period.
    endLimitTime = 0;
    if (const Row<DBC_QuestInfoTable> row = QuestData()) SetLimit(*row);
    RewExtraGroupIds.clear();
    for (const UserQuestRewardExtra& extra : record.userQuestRewardExtras)
        if (extra.state == UserQuestRewardExtra::STATE_PROGRESSING && !HasRewardExtraGroupId(extra.rewExtraGroupId))
            RewExtraGroupIds.push_back(extra.rewExtraGroupId);
    // SetQuestState reads IsEnableComplete, which SumSteps sets, so the order matters.
    SumSteps();
    SetQuestState();
    return true;
}

void CDQuestInfo::SetByDB(const PeriodicEvent& period) {
    endDateTime = Date::FromUnixMilliseconds(period.endTime);
    endLimitTime = period.endTime;
}

// With a game server, the table's times are in UTC. In the developer mode, they are in Korean time.
void CDQuestInfo::SetLimit(const DBC_QuestInfoTable& row) {
    const std::optional<Date> start = Date::Parse(row.LimitTimeStart), end = Date::Parse(row.LimitTimeEnd);
    if (!start || !end) return;
    // Korean time is nine hours ahead of UTC, so 09:00 in the table becomes 00:00 UTC in the
    // developer mode.
    const auto toUtc = [](Date date) { return IsLive() ? date : date.KoreanToUtc(); };
    const Date now = VtNetworkState::PacketRecvServerTime;
    // Only a period that contains the current time counts as a limit; both bounds are exclusive.
    if (toUtc(*start) >= now || toUtc(*end) <= now) return;
    endDateTime = toUtc(*end);
    endLimitTime = endDateTime.ToUnixMilliseconds();
}

void CDQuestInfo::SumSteps() {
    // The sums are 64-bit because several large steps could overflow 32 bits; the results are
    // capped at the end.
    int64_t progress = 0, target = 0;
    IsEnableComplete = true;
    for (const auto& step : QuestStepInfoList) {
        progress += step->ProgressValue;
        target += step->IsDone() ? step->Target() : std::max(step->Target(), 1);  // a target of 0 would look finished
        // In a rewarded quest, SetByDB has filled the item steps to the maximum. Without the
        // second condition, they would make the quest look ready to finish again.
        if (!step->IsDone() || (IsRewarded() && step->IsGiveItemStep())) IsEnableComplete = false;
    }
    ProgressValue = SaturateToInt32(progress);
    CompleteValue = SaturateToInt32(target);
}

void CDQuestInfo::SetQuestState() {
    const Row<DBC_QuestInfoTable> row = QuestData();
    // The first match wins: a main quest stays in MainStory even when it is unread or ready to
    // finish. A quest without a row falls through to Normal.
    if (row && row->QuestType == Type_QuestType::MAINQUEST)
        m_questSortState = QuestSortState::MainStory;
    else if (row && IsEnableComplete)
        m_questSortState = QuestSortState::Complte;
    else if (row && IsNew)
        m_questSortState = QuestSortState::New;
    else if (row && row->QuestType == Type_QuestType::EVENTQUEST)
        m_questSortState = QuestSortState::Event;
    else
        m_questSortState = QuestSortState::Normal;
}

bool CDQuestInfo::UpdateStepTypeGiveItem() {
    const CDUser* me = CDUser::Mine();
    if (!me || IsRewarded()) return false;
    bool isChanged = false;
    // Counts the items in the bag and the dress room. The player can't hand in placed objects.
    for (const auto& step : QuestStepInfoList) {
        if (step->IsComplete || !step->IsGiveItemStep()) continue;
        const bool handsIn = step->StepType == int32_t(Ref_StepType::GIVE_ITEM);  // such steps don't take dyed clothes
        isChanged |= step->SetGiveItemCount(me->GetItemCurrentCount(step->KeyItemId(), true, handsIn));
    }
    // The sums depend on the item counts, so they are redone before the caller learns of the
    // change.
    if (isChanged) SumSteps();
    return isChanged;
}

Row<DBC_QuestInfoTable> CDQuestInfo::QuestData() const { return DBC_QuestInfoTable::GetData(m_QuestId, true); }

// Without a limit, endDateTime has no meaning, so HasLimitTime is checked first.
bool CDQuestInfo::IsExpired() const { return HasLimitTime() && endDateTime < VtNetworkState::CalculateServerUtcNow(); }

bool CDQuestInfo::IsRewarded() const { return m_State == UserQuest::STATE_REWARDED; }

float CDQuestInfo::GetProgressValue() const {
    // Avoids a division by zero for a quest without steps. With steps at 2 of 5 and 3 of 3, the
    // result is 5 / 8 = 0.625.
    return CompleteValue == 0 ? 0 : float(ProgressValue) / float(CompleteValue);
}
