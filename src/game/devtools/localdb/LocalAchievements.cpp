/*
 * Opens, advances and closes the achievements of a local player. An open one is in
 * AchieveInfoProgressDict and a rewarded one in AchieveInfoCompleteDict, while StepTypeIDDict
 * lists the ids that wait for each step type, so an event finds them without a search through the
 * table. A reward can unlock further achievements, but AchievementComplete doesn't open them; that
 * takes another call of FindEnableAchievement.
 */
#include "game/devtools/localdb/LocalAchievements.h"

#include "game/devtools/localdb/LocalSteps.h"
#include "generated/data/DBC_AchieveInfoTable.h"
#include "generated/net/dbplayer.h"
#include "generated/net/dbprogress.h"
#include "net/VtNetwork.h"

namespace LocalDB {

namespace {

bool IsOpenTo(const VtDBAchievement& achievements, const DBC_AchieveInfoTable& row) {
    if (achievements.AchieveInfoProgressDict.Contains(row.AchieveId) ||
        achievements.AchieveInfoCompleteDict.Contains(row.AchieveId))
        return false;
    // A ReqAchieveId of 0 means that no other achievement is needed. Otherwise the required one
    // must already be rewarded; a finished step isn't enough.
    return (row.ReqAchieveId == 0 || achievements.AchieveInfoCompleteDict.Contains(row.ReqAchieveId)) &&
           IsInPeriod(row.LimitTimeStart, row.LimitTimeEnd, VtNetwork::CalculateServerLocalNow());
}

}  // namespace

void InitAchievements(VtDBUser& user) {
    // AchievementAdd fills this list again, but only for achievements that it opens. Those already
    // in progress would be skipped and no longer hear of any step, hence the use for new players
    // only.
    user.Achievement->StepTypeIDDict.clear();
    FindEnableAchievement(user);
}

void FindEnableAchievement(VtDBUser& user, AchievementChanges* changed) {
    for (const Row<DBC_AchieveInfoTable> row : DBC_AchieveInfoTable::GetAll()) {
        if (!IsOpenTo(*user.Achievement, *row)) continue;
        const VtDBAchievementInfo* added = AchievementAdd(user, row->AchieveId);
        if (added && changed) changed->Set(row->AchieveId, *added);
    }
}

VtDBAchievementInfo* AchievementAdd(VtDBUser& user, int32_t achievementId) {
    const Row<DBC_AchieveInfoTable> row = DBC_AchieveInfoTable::GetData(achievementId, true);
    if (!row) return nullptr;
    VtDBAchievement& achievements = *user.Achievement;
    VtDBAchievementInfo added;
    added.m_AchievementId = achievementId;
    VtDBAchieveStepInfo& step = added.StepInfo.Make();
    step.AchieveId = achievementId;
    // The comma expression runs Begin and then reports a change in any case.
    ChangeStep(step, [&](StepProgress& progress) { return Begin(progress, GoalOf(*row), user), true; });
    added.IsEnableComplete = step.IsComplete;

    // An id may be in only one of the two dictionaries. Removing it from both lets a rewarded
    // achievement start again.
    achievements.AchieveInfoCompleteDict.Remove(achievementId);
    achievements.AchieveInfoProgressDict.Remove(achievementId);
    List<int32_t>& listening = achievements.StepTypeIDDict[row->StepType];
    // After a restart the id may still be listed. A second entry would make CheckAchievement
    // advance it twice for one event.
    if (!listening.Contains(achievementId)) listening.push_back(achievementId);
    achievements.AchieveInfoProgressDict.Add(achievementId, added);
    return achievements.AchieveInfoProgressDict.Find(achievementId);
}

void CheckAchievement(VtDBUser& user, AchievementChanges& changed, std::span<const Ref_StepType> stepTypes,
                      int32_t itemId, int32_t value) {
    VtDBAchievement& achievements = *user.Achievement;
    for (const Ref_StepType kind : stepTypes) {
        const List<int32_t>* listening = achievements.StepTypeIDDict.Find(kind);
        if (!listening) continue;
        for (const int32_t achievementId : *listening) {
            VtDBAchievementInfo* open = achievements.AchieveInfoProgressDict.Find(achievementId);
            const Row<DBC_AchieveInfoTable> row = DBC_AchieveInfoTable::GetData(achievementId, false);
            if (!open || !row || !open->StepInfo || open->StepInfo->IsComplete) continue;
            const bool isChanged = ChangeStep(*open->StepInfo, [&](StepProgress& progress) {
                return Advance(progress, GoalOf(*row), user, itemId, value);
            });
            if (!isChanged) continue;
            open->IsEnableComplete = open->StepInfo->IsComplete;
            // The same achievement can change more than once in a request. The reply keeps one
            // entry for it, with the latest state.
            changed.Remove(achievementId);
            changed.Add(achievementId, *open);
        }
    }
}

void StepComplete(VtDBAchievementInfo& achievement) {
    achievement.IsEnableComplete = achievement.StepInfo.Make().IsComplete = true;
}

void AchievementComplete(VtDBAchievement& achievements, int32_t achievementId) {
    const VtDBAchievementInfo* open = achievements.AchieveInfoProgressDict.Find(achievementId);
    if (!open) return;
    // Copied before the removal below, because `open` points into the dictionary that loses the
    // entry.
    VtDBAchievementInfo done = *open;
    done.IsEnableComplete = false;
    done.RewardComplete = true;
    achievements.AchieveInfoProgressDict.Remove(achievementId);
    achievements.AchieveInfoCompleteDict.Set(achievementId, done);
    for (auto& [kind, listening] : achievements.StepTypeIDDict) std::erase(listening, achievementId);
}

}  // namespace LocalDB
