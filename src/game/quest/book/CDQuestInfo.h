// One quest of the player's book, with its steps.
#pragma once

#include "data/store/Row.h"
#include "engine/base/Date.h"
#include "engine/bind/Context.h"

class CDQuestStepInfo;
struct DBC_QuestInfoTable;
struct PeriodicEvent;
struct UserQuest;

// The order of the quests in the HUD's list.
enum class QuestSortState : int32_t { MainStory = 0, Complte = 1, New = 2, Event = 3, Normal = 4, Max = 5 };

class CDQuestInfo final : public Context {
    CLASS_TYPE(CDQuestInfo)

public:
    // Applies a record. If one of its steps is unknown, this changes nothing and returns false.
    bool SetByDB(const UserQuest& record);
    void SetByDB(const PeriodicEvent& period);
    // Recounts the items that the steps ask for. True if that changes a step.
    bool UpdateStepTypeGiveItem();

    // The quest's row in the tables; null for an unknown quest.
    Row<DBC_QuestInfoTable> QuestData() const;
    QuestSortState questSortState() const { return m_questSortState; }
    bool HasLimitTime() const { return endLimitTime > 0; }
    bool IsExpired() const;
    bool IsRewarded() const;
    // Whether the quest belongs to an unfinished group of quests that brings an extra reward.
    bool HasRewardExtra() const { return !RewExtraGroupIds.empty(); }
    bool HasRewardExtraGroupId(int32_t groupId) const { return RewExtraGroupIds.Contains(groupId); }
    void RemoveExtraGroupId(int32_t groupId) { std::erase(RewExtraGroupIds, groupId); }
    // The progress of all steps together, from 0 to 1.
    float GetProgressValue() const;

    List<std::shared_ptr<CDQuestStepInfo>> QuestStepInfoList;
    int32_t m_QuestId = 0;
    int32_t m_State = 0;  // UserQuest::STATE_...
    bool IsNew = false;   // the player has not read it
    bool IsEnableComplete = false;
    int32_t ProgressValue = 0, CompleteValue = 0;  // summed over the steps
    Date endDateTime;
    int64_t endLimitTime = 0;  // endDateTime in Unix milliseconds; 0 for a quest without a limit
    List<int32_t> RewExtraGroupIds;
    bool bNewAnim = false, bClearAnim = false;  // animations that the quest's row in the HUD has yet to play

private:
    void SetLimit(const DBC_QuestInfoTable& row);
    void SumSteps();
    void SetQuestState();

    QuestSortState m_questSortState = QuestSortState::Max;
};
