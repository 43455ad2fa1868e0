// The player's quest book. The login fills it, and every reply and push can change it. It works out the tags of the
// HUD's quest list, the time until the next quest ends, and a returning player's current group of quests.
#pragma once

#include "game/player/CDTimer.h"
#include "game/player/ChangeEvent.h"

struct PeriodicEvent;
struct UserQuest;
struct VtDBQuest;
struct VtDBQuestInfo;
class CDCompleteCallbackTimer;
class CDQuestInfo;
class CDQuestRewardExtra;
class CDQuestStepInfo;

class CDQuest final : public CDTimer {
    CLASS_TYPE(CDQuest)

public:
    CDQuest();
    ~CDQuest() override;

    ChangeEvent OnChanged;

    // Replaces all quests. The second form is for the developer mode.
    void SetByDB(const Dict<int32_t, UserQuest>& quests);
    void SetByDB(const VtDBQuest& record);
    // Sets the end times of periodic quests.
    void SetByDB(const List<PeriodicEvent>& periodicQuests);

    // These apply the changes that a reply or a push reports. The HUD's list announces new quests and those that can
    // now be finished.
    void SetQuestInfo(const Dict<int32_t, UserQuest>& quests);
    void SetQuestInfo(const Dict<int32_t, VtDBQuestInfo>& quests);
    // Applies the change of one quest, without announcing it.
    void SetQuestInfo(const UserQuest& quest);

    // Recounts the player's items for the steps that ask for items.
    void UpdateStepTypeGiveItem();
    // Updates the properties for the HUD, and the countdown for the quest that expires next.
    void UpdateQuestState();

    // Removes a closed quest. If the quest still counts toward an extra reward, only marks the quest as rewarded.
    // Returns false for an unknown quest.
    bool RemoveQuest(int32_t questId);
    // Removes one of the quest groups that returning players get. Called when the group's time is up or its extra
    // reward was claimed.
    void RemoveQuestRewardExtra(int32_t groupId);
    void ReadQuest(int32_t questId);
    // These cancel the animation with which the HUD's list announces a quest that is new or can now be finished.
    void NewAnim(int32_t questId);
    void ClearAnim(int32_t questId);

    // The quest or the group with this id; null if the book has none.
    std::shared_ptr<CDQuestInfo> GetQuestInfo(int32_t questId) const;
    std::shared_ptr<CDQuestRewardExtra> GetQuestRewardExtra(int32_t groupId) const;
    const Dict<int32_t, std::shared_ptr<CDQuestInfo>>& QuestInfoDict() const { return m_QuestInfoDict; }
    const Dict<int32_t, std::shared_ptr<CDQuestRewardExtra>>& QuestRewardExtraDict() const {
        return m_QuestRewardExtraDict;
    }

    // The step whose shortcut button the player tapped last. The crafting windows and VtSquareMgr help with this step.
    // GetShortCutInfo returns null if the quest is no longer in the book.
    void SetShortCut(int32_t questId, int32_t stepIndex);
    std::shared_ptr<CDQuestStepInfo> GetShortCutInfo() const;
    // If the step from GetShortCutInfo is about this item, returns how many the player needs. Otherwise, returns 0.
    static int32_t RequiredByShortCut(int32_t itemId);

    // The HUD shows a tag if a quest is unread or can be finished. Otherwise, it shows the number of quests. The tag
    // and the number ignore the quests for returning players.
    OBSERVABLE(int32_t, ProgressQuestCount, 0)
    OBSERVABLE(bool, IsVisibleCount, false)
    OBSERVABLE(bool, IsTagNew, false)
    OBSERVABLE(bool, IsTagClear, false)

    // The current quest group of a returning player.
    OBSERVABLE(int32_t, RetentionQuestRewGroupId, 0)  // 0 if there is no group
    OBSERVABLE(bool, IsRetentionTagClear, false)      // a reward is ready, for one quest or for the whole group
    OBSERVABLE(bool, QuestRetentionIconShow, false)
    OBSERVABLE(bool, IsRetentionLimitTime, false)                     // the quest group has a time limit
    std::shared_ptr<CDCompleteCallbackTimer> RetentionQuestEndTimer;  // never null
    // The latest time at which quests for returning players can end, in Unix milliseconds.
    static int64_t MaxRetentionQuestLimitTime();

private:
    void Merge(const UserQuest& record, bool isAnnounced);
    void FinishMerge();
    void SetQuestTime();
    bool TakeOut(int32_t questId);
    void UpdateRetentionQuestState();
    std::shared_ptr<CDQuestRewardExtra> FindRetentionGroup(int64_t& endTime) const;
    void OnRetentionQuestEnd();

    Dict<int32_t, std::shared_ptr<CDQuestInfo>> m_QuestInfoDict;
    Dict<int32_t, std::shared_ptr<CDQuestRewardExtra>> m_QuestRewardExtraDict;
    List<PeriodicEvent> mPeriodicQuests;
    int32_t ShortCutQuestID = 0, ShortCutStepIndex = 0;
};
