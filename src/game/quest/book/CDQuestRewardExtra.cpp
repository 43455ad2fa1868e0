#include "game/quest/book/CDQuestRewardExtra.h"

#include "game/quest/book/CDQuestInfo.h"
#include "generated/net/quest.h"

void CDQuestRewardExtra::SetByDB(const UserQuestRewardExtra& record, const std::shared_ptr<CDQuestInfo>& quest) {
    if (record.rewExtraGroupId != m_RewExtraGroupId) return;
    m_State = record.state;
    if (!QuestInfoList.Contains(quest)) QuestInfoList.push_back(quest);
}

void CDQuestRewardExtra::SortQuests() {
    std::stable_sort(QuestInfoList.begin(), QuestInfoList.end(), SortQuestInfoByLimitTime);
}

bool CDQuestRewardExtra::IsRewarded() const { return m_State == UserQuestRewardExtra::STATE_REWARDED; }

// Quests that no longer wait for an extra reward come first, then quests without a time limit, then the others in the
// order in which they end.
bool CDQuestRewardExtra::SortQuestInfoByLimitTime(const std::shared_ptr<CDQuestInfo>& a,
                                                  const std::shared_ptr<CDQuestInfo>& b) {
    if (!a->HasRewardExtra() || !b->HasRewardExtra()) return !a->HasRewardExtra() && b->HasRewardExtra();
    return a->endLimitTime < b->endLimitTime;
}
