// What the buttons on a quest's page do, in the book's window and in the list of a returning player's quests. Daily
// missions lead to the same places.
#pragma once

#include <functional>

#include "engine/scene/Node.h"

class CDQuestInfo;
class CDQuestMain;
class CDQuestStepInfo;
struct DBC_DailyMissionInfoTable;
enum class Ref_StepType : int32_t;
enum class Type_ShortcutType : int32_t;

namespace QuestActions {

// Whether the quest has a scene that tells its story.
bool HasCutScene(int32_t questId);

bool HasShortCut(const CDQuestStepInfo& step);
// OpenPlace leads the player to where this step can be done. For a step about items, it calls showItemPlaces instead.
// It returns true if the game leaves the current window.
struct StepPlace {
    Ref_StepType kind;
    int32_t subject;
    const Text& link;
};
bool OpenPlace(const StepPlace& step, const std::function<void(Type_ShortcutType)>& showItemPlaces);
// Like OpenPlace, for a daily mission, with the progress to show.
void OpenMissionPlace(const DBC_DailyMissionInfoTable& mission, int64_t progress, int64_t target);
// Like OpenPlace, for a step of a quest.
bool OpenShortCut(const CDQuestInfo& quest, int32_t stepIndex, const CDQuestMain& page, bool isReturning);

// Finishes a step at once for its price. Asks before it spends gems; the owner is the window that asks.
void PassStep(const CDQuestInfo& quest, int32_t stepIndex, Object* owner);

// Calls onConfirmed. If finishing the quest closes the others of its group, the player is asked first.
void ConfirmCompletion(int32_t questId, Object* owner, std::function<void()> onConfirmed);

// Lets the items that were handed in fly off their steps. Returns how many seconds this takes.
float PlayHandIn(const CDQuestInfo& quest, const List<Ref<Node>>& stepPlaces);

}  // namespace QuestActions
