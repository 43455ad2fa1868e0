// The part of CDQuest that handles the quests of returning players. These quests form groups, and each group has an
// extra reward. The HUD offers one group at a time.
#include "core/settings/VtServerConstants.h"
#include "core/state/VtNetworkState.h"
#include "game/hud/VtUIWindowPanelhudGroupLT.h"
#include "game/player/CDCompleteCallbackTimer.h"
#include "game/quest/book/CDQuest.h"
#include "game/quest/book/CDQuestInfo.h"
#include "game/quest/book/CDQuestRewardExtra.h"
#include "game/quest/book/CDQuestStepInfo.h"
#include "generated/data/DBC_QuestInfoTable.h"
#include "generated/enums/Type_QuestType.h"
#include "generated/net/quest.h"
#include "ui/window/VtUIMode.h"

namespace {

using QuestPtr = std::shared_ptr<CDQuestInfo>;

bool IsOpenRetentionQuest(const QuestPtr& quest) {
    const Row<DBC_QuestInfoTable> row = quest->QuestData();
    return row && row->QuestType == Type_QuestType::RETENTIONQUEST && (quest->IsRewarded() || !quest->IsExpired());
}

// Whether the quest can be finished now, if necessary by handing in items.
bool IsQuestReady(const QuestPtr& quest) {
    if (quest->m_State == UserQuest::STATE_COMPLETED) return true;
    return quest->IsEnableComplete &&
           std::ranges::any_of(quest->QuestStepInfoList, [](const auto& step) { return step->IsGiveItemStep(); });
}

}  // namespace

int64_t CDQuest::MaxRetentionQuestLimitTime() {
    return std::min(VtServerConstants::Get().NEW_RETURN_USER_EVAL_END_TIME(), Date::Max().ToUnixMilliseconds());
}

// Returns the group with the earliest time limit, and sets endTime to that limit. If no group has a time limit, returns
// the first group.
std::shared_ptr<CDQuestRewardExtra> CDQuest::FindRetentionGroup(int64_t& endTime) const {
    std::shared_ptr<CDQuestRewardExtra> found;
    endTime = MaxRetentionQuestLimitTime();
    for (const auto& [id, group] : m_QuestRewardExtraDict) {
        if (group->IsRewarded() || !std::ranges::all_of(group->QuestInfoList, IsOpenRetentionQuest)) continue;
        const int64_t end = group->QuestInfoList.front()->endLimitTime;
        if (found && (end == 0 || end >= endTime)) continue;
        found = group;
        if (end != 0) endTime = std::min(endTime, end);
    }
    return found;
}

void CDQuest::UpdateRetentionQuestState() {
    int64_t endTime;
    std::shared_ptr<CDQuestRewardExtra> group = FindRetentionGroup(endTime);
    const Date now = VtNetworkState::CalculateServerUtcNow(), end = Date::FromUnixMilliseconds(endTime);
    if (end <= now) group = nullptr;
    SetRetentionQuestRewGroupId(group ? group->m_RewExtraGroupId : 0);
    SetIsRetentionLimitTime(group && endTime < Date::Max().ToUnixMilliseconds());
    if (group) {
        const List<QuestPtr>& quests = group->QuestInfoList;
        for (const QuestPtr& quest : quests)
            std::ranges::stable_sort(quest->QuestStepInfoList, {}, [](const auto& step) { return step->StepId; });
        SetIsRetentionTagClear(std::ranges::all_of(quests, &CDQuestInfo::IsRewarded) ||
                               std::ranges::any_of(quests, [](const QuestPtr& quest) {
                                   return !quest->IsRewarded() && IsQuestReady(quest);
                               }));
        RetentionQuestEndTimer->InitTimer(now, end, [this] { OnRetentionQuestEnd(); });
    } else {
        SetIsRetentionTagClear(false);
    }
    if (QuestRetentionIconShow() == bool(group)) return;
    SetQuestRetentionIconShow(bool(group));
    if (VtUIWindowPanelhudGroupLT* hud = VtUIMode::WindowPanelhudGroupLT().IfShown())
        hud->ShowRetentionQuestIcon(bool(group));
}

void CDQuest::OnRetentionQuestEnd() {
    if (RetentionQuestRewGroupId() > 0) RemoveQuestRewardExtra(RetentionQuestRewGroupId());
}

void CDQuest::RemoveQuestRewardExtra(int32_t groupId) {
    const std::shared_ptr<CDQuestRewardExtra> group = GetQuestRewardExtra(groupId);
    if (!group) return;
    for (const QuestPtr& quest : group->QuestInfoList) {
        quest->RemoveExtraGroupId(groupId);
        // Unlike RemoveQuest, TakeOut doesn't fire OnChanged. So the quest window keeps its list while it closes.
        TakeOut(quest->m_QuestId);
    }
    m_QuestRewardExtraDict.Remove(groupId);
    UpdateRetentionQuestState();
}
