// How the steps of a local player's quests and achievements advance.
#pragma once

#include <string_view>

#include "data/rules/StepProgress.h"
#include "engine/base/Date.h"

struct VtDBUser;

namespace LocalDB {

// Returns a function that looks up how much the player has of something. It keeps a reference to `user`.
Belongings BelongingsOf(const VtDBUser& user);
// Starts a step, and counts what the player already has or wears.
void Begin(StepProgress& step, const StepGoal& goal, const VtDBUser& user);

// Lets `change` edit the step of a quest or an achievement, and returns what `change` returns.
template <class Record, class Change>
bool ChangeStep(Record& step, const Change& change) {
    StepProgress progress{step.ProgressValue, step.IsComplete};
    const bool isChanged = change(progress);
    step.ProgressValue = int32_t(std::min<int64_t>(progress.value, INT32_MAX));
    step.IsComplete = progress.isComplete;
    return isChanged;
}
// Updates a step after the player has, for example, sold `value` units of an item. False if the step hasn't changed.
bool Advance(StepProgress& step, const StepGoal& goal, const VtDBUser& user, int32_t itemId, int32_t value);

// Whether `now` lies between `start` and `end`, two cells of a table. An empty or unreadable cell sets no limit.
bool IsInPeriod(std::string_view start, std::string_view end, Date now);

}  // namespace LocalDB
