// Quests, achievements and daily missions. All three ask the player for the same kinds of steps. When a handler
// accepts a request, it calls Note to advance the steps that ask for the player's action:
//
//     Note(context, Ref_StepType::SELL_ITEM, itemId, count);
//
// UpdateGoals advances the steps that depend on what the player has, such as a level or placed items.
#pragma once

#include "generated/enums/Ref_StepType.h"
#include "generated/net/player.h"
#include "generated/net/quest.h"

struct StepGoal;
struct RequestContext;

// Data about a player's goals that the server saves, but never sends to the game.
struct GoalRecord {
    Dict<int32_t, int32_t> pastQuests;  // the last state of each quest that has ended, by quest id
    // Achievements that are offered later, such as those that follow another one. Their progress already counts.
    Dict<int32_t, UserAchievement> comingAchievements;
    int64_t lastGold = 0;
    int64_t returnEndTime = 0;  // a copy of PromotionRecord::welcomeEndTime, to notice when a new welcome event begins
    RECORD_TYPE(GoalRecord)
};

// Call this when the player has done something. Advances the steps of this `kind`. `subject` says what was involved,
// such as the id of a sold item. Steps that ask for a different subject don't advance. A `subject` of 0 usually
// advances all steps of this kind.
void Note(RequestContext& context, Ref_StepType kind, int32_t subject = 0, int64_t amount = 1);
// Call this when the player has visited a home again on the same day. Such visits count only for quests.
void NoteRepeated(RequestContext& context, Ref_StepType kind, int32_t subject = 0);

// Called after each request. Offers the quests and achievements that the player has just unlocked, chooses the missions
// of a new day, and advances the steps that depend on the player's level or belongings.
void UpdateGoals(RequestContext& context);
// Returns the periods in which the time-limited achievements are open, for the login's reply.
List<PeriodicEvent> ListLimitedAchievements();

// Whether the avatar has a girl's body. Some steps and rewards depend on it.
bool IsGirl(const UserInfo& info);

UserQuest MakeQuest(const RequestContext& context, int32_t questId);
// Returns what a step asks the requesting player to do, or nothing if the step has no table row.
std::optional<StepGoal> GoalOf(const RequestContext& context, const UserQuestStep& step);
// Whether the quest can be finished. Each step must be complete, or lack only items that the player has and can hand
// over.
bool IsReady(const RequestContext& context, const UserQuest& quest);
// Whether a quest's time is over and IsReady is false. If IsReady is true, the player can still finish the quest.
bool IsExpired(const RequestContext& context, const UserQuest& quest);
// Completes a step, whatever its count is. Called when the game reports the step as done, and when the player pays to
// skip it.
void CompleteStep(RequestContext& context, UserQuest& quest, int32_t stepId);
