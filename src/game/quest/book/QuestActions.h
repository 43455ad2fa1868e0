// What the buttons on a quest's page do, in the book's window and in the list of a returning player's quests.
#pragma once

#include <functional>

#include "engine/scene/Node.h"

class CDQuestInfo;
class CDQuestMain;
class CDQuestStepInfo;

namespace QuestActions {

// Whether the quest has a scene that tells its story.
bool HasCutScene(int32_t questId);

bool HasShortCut(const CDQuestStepInfo& step);
// Leads to where a step is done. True if the game leaves the quest's page for it.
bool OpenShortCut(const CDQuestInfo& quest, int32_t stepIndex, const CDQuestMain& page, bool isReturning);

// Finishes a step at once for its price. Gems are asked for first; the owner is the window that asks.
void PassStep(const CDQuestInfo& quest, int32_t stepIndex, Object* owner);

// Calls back when a quest may be finished: at once, or after a question if that closes the others of its group.
void ConfirmCompletion(int32_t questId, Object* owner, std::function<void()> onConfirmed);

// Shows the items that finishing the quest has taken fly off their steps. Answers the seconds that this takes.
float PlayHandIn(const CDQuestInfo& quest, const List<Ref<Node>>& stepPlaces);

}  // namespace QuestActions
