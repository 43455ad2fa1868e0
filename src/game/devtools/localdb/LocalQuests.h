// The quest book of a local player. The steps advance as on the game server (data/rules/StepProgress.h).
#pragma once

#include <span>

#include "engine/base/Containers.h"

enum class Ref_StepType : int32_t;
struct VtDBQuest;
struct VtDBQuestInfo;
struct VtDBUser;

namespace LocalDB {

// Values of a quest's m_State. A quest is GivenUp if another quest of its group was finished instead.
inline constexpr int32_t ExtraRewardOpen = 2, GivenUp = 4;

// The quests that a request has changed, by their ids. The reply has them in ChangeQuestDict.
using QuestChanges = Dict<int32_t, VtDBQuestInfo>;

// Opens every quest whose conditions the player meets.
void FindEnableQuest(VtDBUser& user, QuestChanges* changed = nullptr);
// Opens a quest, and starts it anew if it is already open or done. Null for an unknown quest.
VtDBQuestInfo* QuestAdd(VtDBUser& user, int32_t questId);
void QuestRemoveAll(VtDBQuest& quests);

// Updates the open quest steps of these types after the player has done something, for example sold `value` units of
// the item `itemId`. Both parameters are unnecessary for types such as LEVELUP, which only depend on what the player
// has.
void CheckQuest(VtDBUser& user, QuestChanges& changed, std::span<const Ref_StepType> stepTypes, int32_t itemId = 0,
                int32_t value = 0);
// Updates the open quest steps whose goal is different for boys and girls.
void UpdateProgressState(VtDBUser& user, QuestChanges& changed);
// StepComplete marks a step as complete. GetStepPassPrice is the price of completing the step without doing it.
void StepComplete(VtDBQuestInfo& quest, int32_t stepId);
int32_t GetStepPassPrice(const VtDBQuestInfo& quest, int32_t stepId);

// Whether the player has completed all steps, except those in which items are handed in.
bool IsReadyToHandIn(const VtDBQuestInfo& quest);
// Takes the items that the quest asks for. Then closes the quest, unless it has an extra reward. Such a quest stays
// open until QuestRewardExtraComplete. Returns false if items are missing, or if the quest isn't open.
bool QuestComplete(VtDBUser& user, int32_t questId);
// After a quest is finished, gives up the other open quests in its group.
void CloseOthersOfGroup(VtDBQuest& quests, int32_t questId);
// Opens all quests that have the same extra reward as this quest.
void QuestRewardExtraAdd(VtDBUser& user, int32_t questId);
// Closes quests that share an extra reward, and marks the reward as taken.
void QuestRewardExtraComplete(VtDBUser& user, const List<int32_t>& questIds);

// Returns the ids of all steps of this kind in the open quests, each with its quest's id. Completed steps are included.
// Returns null if there is no such step.
const Dict<int32_t, int32_t>* GetStepTypeDict(const VtDBQuest& quests, Ref_StepType stepType);

}  // namespace LocalDB
