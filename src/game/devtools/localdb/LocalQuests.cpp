/*
 * Opens, advances and closes the quests in a player's record. QuestAdd puts a quest into
 * QuestInfoProgressDict and lists its steps by type in StepTypeIDDcit, where CheckQuest finds the
 * steps that an action may advance. QuestComplete and CloseOthersOfGroup move a quest to
 * QuestInfoCompleteDict and take its steps off that list, so the three dictionaries have to change
 * together. CheckQuest and UpdateProgressState also copy the quests they touch into the caller's
 * QuestChanges.
 */
#include "game/devtools/localdb/LocalQuests.h"

#include "core/time/VtTimeSystem.h"
#include "data/rules/LevelLimits.h"
#include "game/devtools/localdb/LocalAvatars.h"
#include "game/devtools/localdb/LocalGoodFeeling.h"
#include "game/devtools/localdb/LocalInventory.h"
#include "game/devtools/localdb/LocalSteps.h"
#include "generated/data/DBC_QuestInfoTable.h"
#include "generated/data/DBC_QuestRewardExtraTable.h"
#include "generated/data/DBC_QuestStepTable.h"
#include "generated/enums/Type_QuestType.h"
#include "generated/net/dbplayer.h"
#include "generated/net/dbprogress.h"

namespace LocalDB {

namespace {

constexpr int32_t StepsPerQuest = 3;       // quest 12 has the steps 1201 to 1203
constexpr int32_t Running = 0, Ready = 1;  // the m_State of a quest
constexpr int32_t ExtraRewardTaken = 2;    // the m_State of a quest's extra reward

// Null if the table has no row for the step. Callers must test for this, unless the step comes
// fresh from MakeQuest.
Row<DBC_QuestStepTable> RowOf(const VtDBQuestStepInfo& step) { return DBC_QuestStepTable::GetData(step.StepId, false); }

// The goal isn't stored with the step but worked out at each use, so a new level or gender takes
// effect at the next update.
StepGoal GoalOf(const DBC_QuestStepTable& row, const VtDBUser& user) {
    return ::GoalOf(row, !IsGirl(*user.Char), user.LevelInfo->UserLevel);
}

// A quest without steps counts as complete, because all_of is true for an empty dictionary.
void CheckEnableComplete(VtDBQuestInfo& quest) {
    quest.IsEnableComplete =
        std::ranges::all_of(quest.StepInfoDict, [](const auto& step) { return step.second.IsComplete; });
    // Only a Running quest becomes Ready. Without this condition, a quest in the state
    // ExtraRewardOpen would fall back to Ready, and QuestComplete would try to hand in its items
    // again.
    if (quest.IsEnableComplete && quest.m_State == Running) quest.m_State = Ready;
}

// Builds the quest but doesn't store it, which is left to QuestAdd. Step ids without a row are
// skipped: if only 1201 and 1203 exist, quest 12 gets two steps.
VtDBQuestInfo MakeQuest(const VtDBUser& user, const DBC_QuestInfoTable& row) {
    VtDBQuestInfo quest;
    quest.m_QuestId = row.QuestId;
    quest.IsNew = true;
    for (int32_t stepId = row.QuestId * 100 + 1; stepId <= row.QuestId * 100 + StepsPerQuest; ++stepId) {
        const Row<DBC_QuestStepTable> stepRow = DBC_QuestStepTable::GetData(stepId, false);
        if (!stepRow) continue;
        VtDBQuestStepInfo& step = quest.StepInfoDict[stepId];
        step.StepId = stepId;
        // Begin returns nothing, so the comma expression supplies the result that ChangeStep
        // expects. What the player already has can count here, hence the call of
        // CheckEnableComplete at the end.
        ChangeStep(step, [&](StepProgress& progress) { return Begin(progress, GoalOf(*stepRow, user), user), true; });
    }
    if (row.IsRewExtra && DBC_QuestRewardExtraTable::GetData(row.RewExtraGroupId, true)) {
        VtDBQuestRewardExtra& extra = quest.m_QuestRewardExtra.Make();
        extra.m_RewExtraGroupId = row.RewExtraGroupId;
        extra.m_QuestId = row.QuestId;
    }
    CheckEnableComplete(quest);
    return quest;
}

bool IsOpenTo(VtDBUser& user, const DBC_QuestInfoTable& row) {
    const VtDBQuest& quests = *user.Quest;
    // QuestInfoCompleteDict also holds the quests that were given up, so these aren't opened again
    // either.
    if (quests.QuestInfoProgressDict.Contains(row.QuestId) || quests.QuestInfoCompleteDict.Contains(row.QuestId))
        return false;
    if (row.ReqQuestId != 0 && !quests.QuestInfoCompleteDict.Contains(row.ReqQuestId)) return false;
    if (row.QuestType == Type_QuestType::RETENTIONQUEST) return false;  // only the game server opens these quests
    if (!IsWithinLimits(user.LevelInfo->UserLevel, row.ReqMinLv, row.ReqMaxLv) ||
        !IsInPeriod(row.LimitTimeStart, row.LimitTimeEnd, VtTimeSystem::Now()))
        return false;
    // Reached only if the quest passes all checks above, so no NPC is met for a quest that stays
    // closed for one of those reasons.
    Meet(*user.GFInfo, row.ReqNpcId);
    return IsWithinLimits(GetGFLevelByNPCId(*user.GFInfo, row.ReqNpcId), row.ReqNpcGFMinLv, row.ReqNpcGFMaxLv);
}

// Searches the lists of all types, so it works without the steps' table rows. A list may be left
// empty, which GetStepTypeDict treats like a missing one.
void RemoveQuestStep(VtDBQuest& quests, const VtDBQuestInfo& quest) {
    for (const auto& [stepId, step] : quest.StepInfoDict)
        for (auto& [kind, steps] : quests.StepTypeIDDcit) steps.Remove(stepId);
}

// The items that the player still has to hand in for the quest, and their counts.
std::vector<StepGoal> GetGifts(const VtDBUser& user, const VtDBQuestInfo& quest) {
    std::vector<StepGoal> gifts;
    for (const auto& [stepId, step] : quest.StepInfoDict)
        if (const Row<DBC_QuestStepTable> row = RowOf(step);
            row && !step.IsComplete && row->StepType == Ref_StepType::GIVE_ITEM)
            gifts.push_back(GoalOf(*row, user));
    return gifts;
}

// Checks all items before taking any, so a failure leaves the inventory unchanged. If two steps
// ask for 3 and 2 of the same item, 5 are needed, and a player with 4 fails although each step
// alone could be met. Without open GIVE_ITEM steps it succeeds and takes nothing.
bool HandIn(VtDBUser& user, VtDBQuestInfo& quest) {
    const std::vector<StepGoal> gifts = GetGifts(user, quest);
    Dict<int32_t, int64_t> needed;  // two steps may ask for the same item
    for (const StepGoal& gift : gifts) needed[gift.subject] += gift.count;
    for (const auto& [itemId, count] : needed)
        if (GetItemCount(user, itemId) < count) return false;
    for (const StepGoal& gift : gifts) SubtractItem(*user.Inventory, gift.subject, int32_t(gift.count));
    for (auto& [stepId, step] : quest.StepInfoDict) {
        const Row<DBC_QuestStepTable> row = RowOf(step);
        if (step.IsComplete || !row || row->StepType != Ref_StepType::GIVE_ITEM) continue;
        step.IsComplete = true;
        step.ProgressValue = row->Value2;
    }
    return true;
}

// The dictionary holds a copy of the quest, so call this after the steps have been edited. A copy
// from an earlier change in the same request is replaced.
void Note(QuestChanges& changed, VtDBQuestInfo& quest) {
    CheckEnableComplete(quest);
    changed.Remove(quest.m_QuestId);
    changed.Add(quest.m_QuestId, quest);
}

}  // namespace

void FindEnableQuest(VtDBUser& user, QuestChanges* changed) {
    for (const Row<DBC_QuestInfoTable> row : DBC_QuestInfoTable::GetAll()) {
        if (!IsOpenTo(user, *row)) continue;
        VtDBQuestInfo* quest = QuestAdd(user, row->QuestId);
        if (quest && changed) changed->Set(row->QuestId, *quest);
    }
}

// The new quest is complete before the old entry is removed, and an unknown id returns before
// anything changes. The result points to the stored quest, so edits through it change the player's
// record.
VtDBQuestInfo* QuestAdd(VtDBUser& user, int32_t questId) {
    const Row<DBC_QuestInfoTable> row = DBC_QuestInfoTable::GetData(questId, true);
    if (!row) return nullptr;
    VtDBQuest& quests = *user.Quest;
    const VtDBQuestInfo quest = MakeQuest(user, *row);
    quests.QuestInfoCompleteDict.Remove(questId);
    quests.QuestInfoProgressDict.Remove(questId);
    // The row needs no test here, because MakeQuest only adds steps that have one.
    for (const auto& [stepId, step] : quest.StepInfoDict)
        quests.StepTypeIDDcit[RowOf(step)->StepType].Set(stepId, questId);
    quests.QuestInfoProgressDict.Add(questId, quest);
    return quests.QuestInfoProgressDict.Find(questId);
}

void QuestRemoveAll(VtDBQuest& quests) {
    quests.QuestInfoCompleteDict.clear();
    quests.QuestInfoProgressDict.clear();
    quests.StepTypeIDDcit.clear();
}

// Goes through the step lists by type instead of through all open quests. The loop edits steps but
// must not open or close quests, since that would change the list it is iterating over.
void CheckQuest(VtDBUser& user, QuestChanges& changed, std::span<const Ref_StepType> stepTypes, int32_t itemId,
                int32_t value) {
    VtDBQuest& quests = *user.Quest;
    std::vector<Ref_StepType> kinds(stepTypes.begin(), stepTypes.end());
    kinds.push_back(Ref_StepType::GIVE_ITEM);  // any action can change the items that the player can hand in
    for (const Ref_StepType kind : kinds) {
        const Dict<int32_t, int32_t>* steps = GetStepTypeDict(quests, kind);
        if (!steps) continue;
        for (const auto& [stepId, questId] : *steps) {
            VtDBQuestInfo* quest = quests.QuestInfoProgressDict.Find(questId);
            VtDBQuestStepInfo* step = quest ? quest->StepInfoDict.Find(stepId) : nullptr;
            // Completed steps remain listed until their quest closes, so they have to be skipped
            // here.
            const Row<DBC_QuestStepTable> row = step && !step->IsComplete ? RowOf(*step) : nullptr;
            if (row && ChangeStep(*step, [&](StepProgress& progress) {
                    return Advance(progress, GoalOf(*row, user), user, itemId, value);
                }))
                Note(changed, *quest);
        }
    }
}

// Looks at every open quest, because the lists by type don't show which steps have IsGenderCheck.
// Only steps that depend on belongings can be measured again; counted deeds keep their progress.
void UpdateProgressState(VtDBUser& user, QuestChanges& changed) {
    for (auto& [questId, quest] : user.Quest->QuestInfoProgressDict) {
        bool isMeasured = false;
        for (auto& [stepId, step] : quest.StepInfoDict) {
            const Row<DBC_QuestStepTable> row = RowOf(step);
            if (step.IsComplete || !row || !row->IsGenderCheck || !LooksAtBelongings(row->StepType)) continue;
            ChangeStep(step, [&](StepProgress& progress) {
                return Measure(progress, GoalOf(*row, user), BelongingsOf(user));
            });
            // The quest is reported once a step has been measured, even if its progress came out
            // the same.
            isMeasured = true;
        }
        if (isMeasured) Note(changed, quest);
    }
}

// Leaves ProgressValue as it is. An unknown step id completes nothing. The change isn't added to
// any QuestChanges, so that is up to the caller.
void StepComplete(VtDBQuestInfo& quest, int32_t stepId) {
    if (VtDBQuestStepInfo* step = quest.StepInfoDict.Find(stepId)) step->IsComplete = true;
    CheckEnableComplete(quest);
}

// A result of 0 can also mean that the quest doesn't have this step or that the step has no row.
int32_t GetStepPassPrice(const VtDBQuestInfo& quest, int32_t stepId) {
    const VtDBQuestStepInfo* step = quest.StepInfoDict.Find(stepId);
    const Row<DBC_QuestStepTable> row = step ? RowOf(*step) : nullptr;
    return row ? StepPassPrice(*row, step->ProgressValue) : 0;
}

// Doesn't look into the bag. Whether the items are really there is only checked by HandIn.
bool IsReadyToHandIn(const VtDBQuestInfo& quest) {
    return std::ranges::all_of(quest.StepInfoDict, [](const auto& entry) {
        const Row<DBC_QuestStepTable> row = RowOf(entry.second);
        return entry.second.IsComplete || (row && row->StepType == Ref_StepType::GIVE_ITEM);
    });
}

// Doesn't check the steps that have nothing to do with items, so callers need IsReadyToHandIn for
// those. With an extra reward, the first call takes the items and leaves the quest open. A later
// call sees ExtraRewardOpen and doesn't take them twice.
bool QuestComplete(VtDBUser& user, int32_t questId) {
    VtDBQuest& quests = *user.Quest;
    VtDBQuestInfo* quest = quests.QuestInfoProgressDict.Find(questId);
    if (!quest) return false;
    const bool isHandedIn = quest->m_State == ExtraRewardOpen;
    if (!isHandedIn && !HandIn(user, *quest)) return false;
    // Both constants are 2 but belong to different fields: ExtraRewardOpen to the quest's m_State,
    // ExtraRewardTaken to that of its extra reward.
    if (quest->m_QuestRewardExtra && quest->m_QuestRewardExtra->m_State != ExtraRewardTaken) {
        quest->m_State = ExtraRewardOpen;
        return true;
    }
    RemoveQuestStep(quests, *quest);
    // Copied first, because `quest` points into the dictionary from which the entry is removed
    // next.
    const VtDBQuestInfo done = *quest;
    quests.QuestInfoProgressDict.Remove(questId);
    quests.QuestInfoCompleteDict.Set(questId, done);
    return true;
}

// Group 0 means no group. Quests of the group that aren't open are left alone.
void CloseOthersOfGroup(VtDBQuest& quests, int32_t questId) {
    const Row<DBC_QuestInfoTable> done = DBC_QuestInfoTable::GetData(questId, false);
    if (!done || done->QuestGroupId == 0) return;
    for (const Row<DBC_QuestInfoTable> row : DBC_QuestInfoTable::GetAll()) {
        const bool isOther = row->QuestGroupId == done->QuestGroupId && row->QuestId != questId;
        const VtDBQuestInfo* open = isOther ? quests.QuestInfoProgressDict.Find(row->QuestId) : nullptr;
        if (!open) continue;
        VtDBQuestInfo quest = *open;
        // This state keeps the quest out of the count for QUEST_FINISH steps, although it is
        // stored among the completed ones.
        quest.m_State = GivenUp;
        RemoveQuestStep(quests, quest);
        quests.QuestInfoProgressDict.Remove(row->QuestId);
        quests.QuestInfoCompleteDict.Set(row->QuestId, quest);
    }
}

// Doesn't ask IsOpenTo, so levels and periods play no role here. Open quests keep their progress,
// while completed ones start anew through QuestAdd.
void QuestRewardExtraAdd(VtDBUser& user, int32_t questId) {
    const Row<DBC_QuestInfoTable> first = DBC_QuestInfoTable::GetData(questId, true);
    if (!first || !first->IsRewExtra) return;
    for (const Row<DBC_QuestInfoTable> row : DBC_QuestInfoTable::GetAll())
        if (row->IsRewExtra && row->RewExtraGroupId == first->RewExtraGroupId &&
            !user.Quest->QuestInfoProgressDict.Contains(row->QuestId))
            QuestAdd(user, row->QuestId);
}

void QuestRewardExtraComplete(VtDBUser& user, const List<int32_t>& questIds) {
    for (const int32_t questId : questIds) {
        VtDBQuestInfo* quest = user.Quest->QuestInfoProgressDict.Find(questId);
        if (!quest) continue;
        // Must happen before QuestComplete, which would otherwise leave the quest open to wait for
        // the reward.
        if (quest->m_QuestRewardExtra) quest->m_QuestRewardExtra->m_State = ExtraRewardTaken;
        QuestComplete(user, questId);
    }
}

const Dict<int32_t, int32_t>* GetStepTypeDict(const VtDBQuest& quests, Ref_StepType stepType) {
    const Dict<int32_t, int32_t>* steps = quests.StepTypeIDDcit.Find(stepType);
    return steps && !steps->empty() ? steps : nullptr;
}

}  // namespace LocalDB
