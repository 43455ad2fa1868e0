/*
 * Keeps the quests and the extra reward groups in two dictionaries and merges incoming records
 * into them. Merge handles one record; FinishMerge then restores the periodic end times, sorts the
 * groups, recomputes the HUD's properties and notifies the listeners. UpdateQuestState counts only
 * quests outside unfinished reward groups and ends by updating the returning player's quests, so
 * one call refreshes both sets of properties.
 */
#include "game/quest/book/CDQuest.h"

#include "core/state/VtNetworkState.h"
#include "game/characters/VtNPCManager.h"
#include "game/player/CDCompleteCallbackTimer.h"
#include "game/player/CDGFInfo.h"
#include "game/player/CDUser.h"
#include "game/quest/book/CDQuestInfo.h"
#include "game/quest/book/CDQuestRewardExtra.h"
#include "game/quest/book/CDQuestStepInfo.h"
#include "game/tutorial/CDTutorial.h"
#include "generated/data/DBC_QuestInfoTable.h"
#include "generated/data/DBC_QuestStepTable.h"
#include "generated/net/dbprogress.h"
#include "generated/net/quest.h"

DESCRIBE(CDQuest, CDTimer, OBSERVED(ProgressQuestCount), OBSERVED(IsVisibleCount), OBSERVED(IsTagNew),
         OBSERVED(IsTagClear), OBSERVED(RetentionQuestRewGroupId), OBSERVED(IsRetentionTagClear),
         OBSERVED(QuestRetentionIconShow), OBSERVED(IsRetentionLimitTime), FIELD(RetentionQuestEndTimer))

namespace {

// Converts the developer mode's record, which has the same data under other names.
UserQuest ToUserQuest(const VtDBQuestInfo& info) {
    UserQuest quest;
    quest.questId = info.m_QuestId;
    quest.state = info.m_State;
    quest.readState = info.IsNew ? UserQuest::UNREAD_STATE : UserQuest::READ_STATE;
    for (const auto& [stepId, stepInfo] : info.StepInfoDict) {
        // A step that the table doesn't know is kept, with type 0.
        const Row<DBC_QuestStepTable> row = DBC_QuestStepTable::GetData(stepInfo.StepId, true);
        UserQuestStep& step = quest.userQuestSteps.emplace_back();
        step.questId = info.m_QuestId;
        step.stepId = stepInfo.StepId;
        step.stepType = row ? int32_t(row->StepType) : 0;
        step.state = stepInfo.IsComplete ? UserQuestStep::STATE_COMPLETED : UserQuestStep::STATE_PROGRESSING;
        step.val = stepInfo.ProgressValue;
    }
    // This record holds at most one extra reward, so the list gets one entry or stays empty.
    if (info.m_QuestRewardExtra) {
        UserQuestRewardExtra& extra = quest.userQuestRewardExtras.emplace_back();
        extra.questId = info.m_QuestId;
        extra.rewExtraGroupId = info.m_QuestRewardExtra->m_RewExtraGroupId;
        extra.state = info.m_QuestRewardExtra->m_State;
    }
    return quest;
}

}  // namespace

CDQuest::CDQuest() : RetentionQuestEndTimer(std::make_shared<CDCompleteCallbackTimer>()) {}

CDQuest::~CDQuest() = default;

void CDQuest::SetByDB(const Dict<int32_t, UserQuest>& quests) {
    // SetQuestInfo only adds and updates. Without clearing first, quests that are missing from the
    // new data would stay in the book.
    m_QuestInfoDict.clear();
    m_QuestRewardExtraDict.clear();
    SetQuestInfo(quests);
}

void CDQuest::SetByDB(const VtDBQuest& record) {
    m_QuestInfoDict.clear();
    m_QuestRewardExtraDict.clear();
    SetQuestInfo(record.QuestInfoProgressDict);
}

void CDQuest::SetByDB(const List<PeriodicEvent>& periodicQuests) {
    mPeriodicQuests = periodicQuests;
    SetQuestTime();
    UpdateQuestState();
}

void CDQuest::SetQuestInfo(const Dict<int32_t, UserQuest>& quests) {
    // SetByDB may have just emptied the book, so the count and the tags need an update even when
    // there is nothing to merge.
    if (quests.empty()) return UpdateQuestState();
    for (const auto& [id, record] : quests) {
        Merge(record, true);
        if (const CDUser* me = CDUser::Mine()) me->GFInfo->CheckNewQuestNPC(record.questId);
    }
    // Runs once after the loop, so the listeners hear of the whole batch and not of each quest.
    FinishMerge();
}

void CDQuest::SetQuestInfo(const Dict<int32_t, VtDBQuestInfo>& quests) {
    Dict<int32_t, UserQuest> records;
    for (const auto& [id, quest] : quests) records[id] = ToUserQuest(quest);
    SetQuestInfo(records);
}

void CDQuest::SetQuestInfo(const UserQuest& quest) {
    Merge(quest, false);
    FinishMerge();
}

void CDQuest::FinishMerge() {
    // Merging a record resets the quest's end time, so the periodic times must be applied again
    // after every merge. The listeners come last, when the properties are up to date.
    SetQuestTime();
    UpdateQuestState();
    OnChanged();
}

void CDQuest::Merge(const UserQuest& record, bool isAnnounced) {
    std::shared_ptr<CDQuestInfo> quest = GetQuestInfo(record.questId);
    if (quest) {
        // Updates the existing object instead of replacing it, so pointers that GetQuestInfo has
        // handed out still see the current data.
        quest->SetByDB(record);
        if (isAnnounced && quest->IsEnableComplete) quest->bClearAnim = true;
    } else {
        quest = std::make_shared<CDQuestInfo>();
        // A new quest with an unknown step never enters the book, and its extra rewards are
        // skipped too.
        if (!quest->SetByDB(record)) return;
        quest->bNewAnim = isAnnounced;
        m_QuestInfoDict[record.questId] = quest;
        const Row<DBC_QuestInfoTable> row = quest->QuestData();
        const CDUser* me = CDUser::Mine();
        // Only a quest's first arrival brings its villager, and only if the quest is unread and
        // the tutorial's main room part is complete. Later records for the same quest take the
        // branch above.
        if (row && row->IsVisitNpc && quest->IsNew && me && me->Tutorial->isTutorialComplete_MainRoom())
            VtNPCManager::Get()->SpwanQuestNPC(row->ReqNpcId, record.questId);
    }
    for (const UserQuestRewardExtra& extra : record.userQuestRewardExtras) {
        // Several quests can share a group. The first one to name it finds an empty entry, which
        // the next line fills through this reference.
        std::shared_ptr<CDQuestRewardExtra>& group = m_QuestRewardExtraDict[extra.rewExtraGroupId];
        if (!group) group = std::make_shared<CDQuestRewardExtra>(extra.rewExtraGroupId);
        group->SetByDB(extra, quest);
    }
}

void CDQuest::SetQuestTime() {
    // A period whose quest isn't in the book is skipped, but it stays in the list and takes effect
    // if the quest arrives later.
    for (const PeriodicEvent& period : mPeriodicQuests)
        if (const auto quest = GetQuestInfo(period.id)) quest->SetByDB(period);
    for (const auto& [id, group] : m_QuestRewardExtraDict) group->SortQuests();
}

void CDQuest::UpdateStepTypeGiveItem() {
    bool isChanged = false;
    // The operator |= doesn't short-circuit, so every quest is recounted even after one has
    // changed.
    for (const auto& [id, quest] : m_QuestInfoDict) isChanged |= quest->UpdateStepTypeGiveItem();
    if (!isChanged) return;
    UpdateQuestState();
    OnChanged();
}

void CDQuest::UpdateQuestState() {
    const Date now = VtNetworkState::PacketRecvServerTime;
    bool isNew = false, isClear = false;
    int32_t count = 0;
    std::optional<Date> nextEnd;
    for (const auto& [id, quest] : m_QuestInfoDict) {
        if (quest->HasRewardExtra()) continue;  // UpdateRetentionQuestState handles these quests
        ++count;
        isNew |= quest->IsNew;
        isClear |= quest->IsEnableComplete;
        const Row<DBC_QuestInfoTable> row = quest->QuestData();
        if (!row || row->LimitTimeEnd.empty()) continue;
        const std::optional<Date> end = Date::Parse(row->LimitTimeEnd);
        // Finds the earliest end that is still ahead. With ends at 10:00, 12:00 and 15:00 and a
        // current time of 11:00, the result is 12:00.
        if (end && *end > now && (!nextEnd || *end < *nextEnd)) nextEnd = end;
    }
    SetProgressQuestCount(count);
    // Exactly one of the three flags is true, and a quest that can be finished takes precedence
    // over an unread one. With three quests, one unread and one ready to finish, the count is 3
    // but only IsTagClear is set.
    SetIsTagClear(isClear);
    SetIsTagNew(isNew && !isClear);
    SetIsVisibleCount(!isNew && !isClear);
    // MinValue stands for no end ahead.
    InitTimer(now, nextEnd.value_or(VtTimeSystem::MinValue));
    UpdateRetentionQuestState();
}

bool CDQuest::RemoveQuest(int32_t questId) {
    const bool isKnown = TakeOut(questId);
    // TakeOut also returns true for a quest that it only marked as rewarded. The second lookup
    // tells the cases apart, so the listeners hear only of a quest that has really left the book.
    if (isKnown && !GetQuestInfo(questId)) OnChanged();
    return isKnown;
}

bool CDQuest::TakeOut(int32_t questId) {
    const std::shared_ptr<CDQuestInfo> quest = GetQuestInfo(questId);
    if (!quest) return false;
    if (quest->HasRewardExtra())
        quest->m_State = UserQuest::STATE_REWARDED;
    else
        m_QuestInfoDict.Remove(questId);
    // The quest's villager leaves, even if the player hasn't finished the quest.
    if (VtNPCManager::IsInstancing()) VtNPCManager::Get()->OutQuestNPC(questId);
    UpdateQuestState();
    return true;
}

void CDQuest::ReadQuest(int32_t questId) {
    const std::shared_ptr<CDQuestInfo> quest = GetQuestInfo(questId);
    if (!quest) return;
    quest->IsNew = false;
    // The quest may have been the last unread one, so the tags are worked out again.
    UpdateQuestState();
}

void CDQuest::NewAnim(int32_t questId) {
    if (const auto quest = GetQuestInfo(questId)) quest->bNewAnim = false;
}

void CDQuest::ClearAnim(int32_t questId) {
    if (const auto quest = GetQuestInfo(questId)) quest->bClearAnim = false;
}

std::shared_ptr<CDQuestInfo> CDQuest::GetQuestInfo(int32_t questId) const {
    // Find gives a pointer to the dictionary's entry. Returning a copy of the shared pointer keeps
    // the quest alive for the caller, even if the book drops it meanwhile.
    const std::shared_ptr<CDQuestInfo>* quest = m_QuestInfoDict.Find(questId);
    return quest ? *quest : nullptr;
}

std::shared_ptr<CDQuestRewardExtra> CDQuest::GetQuestRewardExtra(int32_t groupId) const {
    const std::shared_ptr<CDQuestRewardExtra>* group = m_QuestRewardExtraDict.Find(groupId);
    return group ? *group : nullptr;
}

void CDQuest::SetShortCut(int32_t questId, int32_t stepIndex) {
    // Stores the id and the index, not the step itself, because each new record replaces the
    // quest's step objects. GetShortCutInfo looks the step up afresh and so finds the current one.
    ShortCutQuestID = questId;
    ShortCutStepIndex = stepIndex;
}

std::shared_ptr<CDQuestStepInfo> CDQuest::GetShortCutInfo() const {
    const std::shared_ptr<CDQuestInfo> quest = GetQuestInfo(ShortCutQuestID);
    const std::shared_ptr<CDQuestStepInfo>* step = quest ? quest->QuestStepInfoList.At(ShortCutStepIndex) : nullptr;
    return step ? *step : nullptr;
}

int32_t CDQuest::RequiredByShortCut(int32_t itemId) {
    const CDUser* me = CDUser::Mine();
    const std::shared_ptr<CDQuestStepInfo> step = me ? me->Quest->GetShortCutInfo() : nullptr;
    const Row<DBC_QuestStepTable> row = step ? step->StepData() : nullptr;
    // A row implies a step, so the step needs no check of its own. The result is the full amount,
    // not what is still lacking: if the step asks for 5 of item 100, this returns 5 for item 100
    // and 0 for item 101.
    return row && step->KeyItemId() == itemId ? row->Value2 : 0;
}
