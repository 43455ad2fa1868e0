// The quest book of a local player. The steps advance as on the game server (data/rules/StepProgress.h).
#pragma once

#include <span>

#include "engine/base/Containers.h"

enum class Ref_StepType : int32_t;
struct VtDBQuest;
struct VtDBQuestInfo;
struct VtDBUser;

namespace LocalDB {

// The m_State of a quest whose extra reward is still open, and of a quest that another one of its group has closed.
inline constexpr int32_t ExtraRewardOpen = 2, GivenUp = 4;

// Quests that an operation has changed, as a reply's ChangeQuestDict carries them.
using QuestChanges = Dict<int32_t, VtDBQuestInfo>;

// Opens every quest whose conditions the player meets.
void FindEnableQuest(VtDBUser& user, QuestChanges* changed = nullptr);
// Opens a quest, or starts one again that is open or done. Null for an unknown quest.
VtDBQuestInfo* QuestAdd(VtDBUser& user, int32_t questId);
void QuestRemoveAll(VtDBQuest& quests);

// Updates the open steps of these kinds after the player has done something with an item `value` times.
void CheckQuest(VtDBUser& user, QuestChanges& changed, std::span<const Ref_StepType> stepTypes, int32_t itemId = 0,
                int32_t value = 0);
// Updates the open steps whose goal depends on the body, after the player has changed to another one.
void UpdateProgressState(VtDBUser& user, QuestChanges& changed);
// StepComplete completes a step, for money or otherwise. GetStepPassPrice is the price for that.
void StepComplete(VtDBQuestInfo& quest, int32_t stepId);
int32_t GetStepPassPrice(const VtDBQuestInfo& quest, int32_t stepId);

// Whether nothing is left to do but to hand things in.
bool IsReadyToHandIn(const VtDBQuestInfo& quest);
// Takes what the quest asks to hand in, and closes it; one with an extra reward stays until that is taken. False, and
// nothing changes, for a quest that isn't open and when items are missing.
bool QuestComplete(VtDBUser& user, int32_t questId);
// Closes the open quests that the player has given up by finishing this one.
void CloseOthersOfGroup(VtDBQuest& quests, int32_t questId);
// Opens all quests that share the quest's extra reward.
void QuestRewardExtraAdd(VtDBUser& user, int32_t questId);
// Closes quests that share an extra reward, and marks that as taken.
void QuestRewardExtraComplete(VtDBUser& user, const List<int32_t>& questIds);

// The open steps of a kind, each with the id of its quest; null if there are none.
const Dict<int32_t, int32_t>* GetStepTypeDict(const VtDBQuest& quests, Ref_StepType stepType);

}  // namespace LocalDB
