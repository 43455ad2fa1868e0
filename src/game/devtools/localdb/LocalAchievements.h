// The achievements of a local player, each with one step.
#pragma once

#include <span>

#include "engine/base/Containers.h"

enum class Ref_StepType : int32_t;
struct VtDBAchievement;
struct VtDBAchievementInfo;
struct VtDBUser;

namespace LocalDB {

// The achievements that a request has changed, keyed by id. The reply contains them as ChangeAchievementDict.
using AchievementChanges = Dict<int32_t, VtDBAchievementInfo>;

// Open the achievements that the player can work on. InitAchievements is for a new player.
void InitAchievements(VtDBUser& user);
void FindEnableAchievement(VtDBUser& user, AchievementChanges* changed = nullptr);
// Opens or restarts an achievement. Returns null for an unknown id.
VtDBAchievementInfo* AchievementAdd(VtDBUser& user, int32_t achievementId);

// Updates the open achievements that have one of these step types. The player has just done such a step `value` times,
// with the item `itemId`.
void CheckAchievement(VtDBUser& user, AchievementChanges& changed, std::span<const Ref_StepType> stepTypes,
                      int32_t itemId = 0, int32_t value = 0);
// Marks an achievement's step as complete, whatever its progress is.
void StepComplete(VtDBAchievementInfo& achievement);
// Marks an open achievement as rewarded. The caller checks that it is complete, and gives the reward.
void AchievementComplete(VtDBAchievement& achievements, int32_t achievementId);

}  // namespace LocalDB
