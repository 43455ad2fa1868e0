// Advances the steps of quests, achievements and daily missions, for the stand-in server and for the developer mode.
// Most kinds of steps count what the player does. The others look at what the player has.
#pragma once

#include <cstdint>
#include <functional>

#include "generated/enums/Ref_StepType.h"

struct DBC_AchieveInfoTable;
struct DBC_DailyMissionInfoTable;
struct DBC_QuestStepTable;

// The goal of a quest's step, of an achievement or of a daily mission.
struct StepGoal {
    Ref_StepType kind;
    int32_t subject = 0;  // an id, such as an item's; 0 usually means any
    int64_t count = 0;
};
// Read a goal from its table row. The goal of a quest's step can depend on the player's gender and level.
StepGoal GoalOf(const DBC_QuestStepTable& step, bool isMale, int32_t level);
StepGoal GoalOf(const DBC_AchieveInfoTable& achievement);
StepGoal GoalOf(const DBC_DailyMissionInfoTable& mission);

struct StepProgress {
    int64_t value = 0;
    bool isComplete = false;
};

// Whether each action advances a step of this kind by 1. Other steps advance by the action's amount.
bool CountsTimes(Ref_StepType kind);
// Advances a step after an action of the player, such as selling `amount` items. False if the step doesn't change.
bool CountDeed(StepProgress& step, const StepGoal& goal, int32_t subject, int64_t amount);

// Returns the player's current value for a kind of step: for PUT_ITEM, the number of placed items; for LEVELUP, the
// player's level. Dyed clothes don't count for GIVE_ITEM, because the player can't hand them over.
using Belongings = std::function<int64_t(Ref_StepType kind, int32_t subject)>;
bool LooksAtBelongings(Ref_StepType kind);
// Updates a step from the player's belongings. Returns false if nothing has changed. GIVE_ITEM steps are not completed
// here, but together with their quest.
bool Measure(StepProgress& step, const StepGoal& goal, const Belongings& belongings);

// The price of finishing a quest's step at once. With PassValueFixed, this is always the full price. Otherwise, it is
// the full price times the fraction of the step that remains, rounded up.
int32_t StepPassPrice(const DBC_QuestStepTable& step, int64_t progress);
