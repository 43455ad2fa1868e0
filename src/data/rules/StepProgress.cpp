#include "data/rules/StepProgress.h"

#include "generated/data/DBC_AchieveInfoTable.h"
#include "generated/data/DBC_DailyMissionInfoTable.h"
#include "generated/data/DBC_DressroomExpandData.h"
#include "generated/data/DBC_InventoryExpandData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_QuestInfoTable.h"
#include "generated/data/DBC_QuestStepTable.h"

using enum Ref_StepType;

// If an update raises a quest's minimum level, players who began the quest earlier can be below this level. They
// needn't level up for the quest's LEVELUP steps.
StepGoal GoalOf(const DBC_QuestStepTable& step, bool isMale, int32_t level) {
    const Row<DBC_QuestInfoTable> quest = DBC_QuestInfoTable::GetData(step.QuestId, false);
    const bool isBelowMinimum = quest && quest->ReqMinLv > level;
    return {step.StepType, isMale && step.IsGenderCheck ? step.Value6 : step.Value1,
            step.StepType == LEVELUP && isBelowMinimum ? std::min(step.Value2, level) : step.Value2};
}
StepGoal GoalOf(const DBC_AchieveInfoTable& achievement) {
    return {achievement.StepType, achievement.Value1, achievement.Value2};
}
StepGoal GoalOf(const DBC_DailyMissionInfoTable& mission) { return {mission.StepType, mission.Value1, mission.Value2}; }

namespace {

bool IsAbout(const StepGoal& goal, int32_t subject) {
    // For these two kinds, the subject is a type of farm or craft. 0 is one of these types, and doesn't mean "any".
    if (goal.kind == FARMINGTYPE_COUNT || goal.kind == CRAFTINGTYPE_COUNT) return subject == goal.subject;
    return subject == 0 || goal.subject == 0 || subject == goal.subject;
}

// Counts the player's items that are in this item's group and have its grade or a higher one. Placed items count, too.
int64_t CountUpgraded(int32_t itemId, const Belongings& belongings) {
    const Row<DBC_ItemData> wanted = DBC_ItemData::GetData(itemId, false);
    if (!wanted) return 0;
    int64_t count = 0;
    for (const Row<DBC_ItemData> item : DBC_ItemData::GetAll())
        if (item->ItemGroupId == wanted->ItemGroupId && item->Grade >= wanted->Grade)
            count += belongings(PUT_ITEM, item->ItemId) + belongings(HAVE_ITEM, item->ItemId);
    return count;
}

// `goal.subject` is an expansion of the bag or the dressing room. Returns the number of slots after this expansion.
template <class Expansion>
int64_t SlotsOf(const StepGoal& goal) {
    const Row<Expansion> row = Expansion::GetData(goal.subject, false);
    return row ? row->MaxCnt : goal.count;
}

}  // namespace

bool CountsTimes(Ref_StepType kind) {
    switch (kind) {
        case BUY_NPC_ITEM:
        case CHANGE_CHAR:
        case REQUEST_FINISH:
        case REQUEST_FINISH_FRIEND:
        case REQUEST_ASK:
        case MARKET_BUY:
        case MARKET_SELL:
            return true;
        default:
            return false;
    }
}

bool CountDeed(StepProgress& step, const StepGoal& goal, int32_t subject, int64_t amount) {
    if (step.isComplete || amount < 1 || !IsAbout(goal, subject)) return false;
    step.value += std::min(CountsTimes(goal.kind) ? 1 : amount, INT64_MAX - step.value);
    step.isComplete = step.value >= goal.count;
    return true;
}

bool LooksAtBelongings(Ref_StepType kind) {
    switch (kind) {
        case PUT_ITEM:
        case HAVE_ITEM:
        case GIVE_ITEM:
        case LEVELUP:
        case DECOPOINT:
        case TOTALDECOPOINT:
        case UPGRADE_ITEM:
        case EXPAND_ZONE:
        case EXPAND_INVENTORY:
        case EXPAND_DRESSROOM:
        case FINISH_QUEST:
        case FRIEND_COUNT:
        case FOLLOWER_COUNT:
        case GFPOINT:
        case QUEST_FINISH:
        case ACHIEVE_FINISH:
        case COLLECT_PROGRESS:
        case COLLECT_FINISH:
            return true;
        default:
            return false;
    }
}

bool Measure(StepProgress& step, const StepGoal& goal, const Belongings& belongings) {
    if (step.isComplete || !LooksAtBelongings(goal.kind)) return false;
    int64_t target = goal.count;
    if (goal.kind == UPGRADE_ITEM || goal.kind == EXPAND_ZONE || goal.kind == FINISH_QUEST) target = 1;
    if (goal.kind == EXPAND_INVENTORY) target = SlotsOf<DBC_InventoryExpandData>(goal);
    if (goal.kind == EXPAND_DRESSROOM) target = SlotsOf<DBC_DressroomExpandData>(goal);

    const int64_t before = step.value;
    step.value = goal.kind == FINISH_QUEST   ? 1  // a FINISH_QUEST step is complete from the start
                 : goal.kind == UPGRADE_ITEM ? CountUpgraded(goal.subject, belongings)
                                             : belongings(goal.kind, goal.subject);
    step.isComplete = goal.kind != GIVE_ITEM && step.value >= target;
    return step.isComplete || step.value != before;
}

int32_t StepPassPrice(const DBC_QuestStepTable& step, int64_t progress) {
    if (step.PassValueFixed || step.Value2 < 1) return step.PassPriceValue;
    const int64_t rest = std::clamp<int64_t>(step.Value2 - progress, 0, step.Value2);
    const float price = std::ceil(float(rest * step.PassPriceValue) / float(step.Value2));
    return int32_t(std::min<int64_t>(int64_t(price), step.PassPriceValue));
}
