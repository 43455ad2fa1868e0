// The requests of the quest book. Other requests, such as a harvest, can change quests, too. Every reply therefore
// lists the changed quests.
#pragma once

#include "engine/scene/Routine.h"

enum class DoQuestReq_Type : int32_t;

namespace VtRequest {

// Reports a step that the server can't see: a link was opened, or a cut scene was watched.
Routine _DoQuest(int32_t stepid, DoQuestReq_Type type);
// Completes a quest step at once by paying its price.
Routine _CompleteQuestStepUsingMoneyReq(int32_t QuestID, int32_t StepID);
// Finishes a quest. Then shows the handed-in items, the rewards, and a new zone or level if there is one.
Routine _CompleteFinishQuestReq(int32_t QuestID);
// Marks a quest as read, if it is new.
Routine _ReadQuestReq(int32_t QuestID);
Routine _ResetQuest(int32_t QuestID);
// Claims the extra reward for a returning player's group of quests.
Routine _CompleteQuestRewardExtra(int32_t RewExtraGroupId, List<int32_t> QuestIds);

}  // namespace VtRequest
