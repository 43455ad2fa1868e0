// A group of quests that bring an extra reward when all of them are done.
#pragma once

#include "engine/base/Containers.h"

class CDQuestInfo;
struct UserQuestRewardExtra;

class CDQuestRewardExtra {
public:
    explicit CDQuestRewardExtra(int32_t groupId) : m_RewExtraGroupId(groupId) {}

    // Copies the group's state from the record, and adds the quest to the group. Ignores records of other groups.
    void SetByDB(const UserQuestRewardExtra& record, const std::shared_ptr<CDQuestInfo>& quest);
    // Sorts the quests in the order that SortQuestInfoByLimitTime defines. Call this when the quests' time limits have
    // changed.
    void SortQuests();
    bool IsRewarded() const;

    const int32_t m_RewExtraGroupId;
    int32_t m_State = 0;                               // UserQuestRewardExtra::STATE_...
    List<std::shared_ptr<CDQuestInfo>> QuestInfoList;  // never empty; the group has the time limit of its first quest

private:
    static bool SortQuestInfoByLimitTime(const std::shared_ptr<CDQuestInfo>& a, const std::shared_ptr<CDQuestInfo>& b);
};
