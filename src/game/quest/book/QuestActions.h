// The actions of the buttons for quests and daily missions.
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
// What OpenPlace needs to know about a step of a quest or a daily mission.
struct StepPlace {
    Ref_StepType kind;
    int32_t subject;
    const Text& link;
};
// Leads the player to where the step can be done. For a step about items, calls showItemPlaces instead. Returns true if
// the villager who brought the quest should leave now.
bool OpenPlace(const StepPlace& step, const std::function<void(Type_ShortcutType)>& showItemPlaces);
// Like OpenPlace, for a daily mission with this progress.
void OpenMissionPlace(const DBC_DailyMissionInfoTable& mission, int64_t progress, int64_t target);
// Like OpenPlace, for a step of a quest.
bool OpenShortCut(const CDQuestInfo& quest, int32_t stepIndex, const CDQuestMain& page, bool isReturning);

// Finishes a step at once, and charges the step's price. If the price is in gems, the player must confirm it first.
// `owner` is the caller.
void PassStep(const CDQuestInfo& quest, int32_t stepIndex, Object* owner);

// Calls onConfirmed. If the quest is in a group, the player must first agree that the group's other quests close.
void ConfirmCompletion(int32_t questId, Object* owner, std::function<void()> onConfirmed);

// Lets the handed-in items fly away from the quest's steps. Returns how many seconds the rewards should wait.
float PlayHandIn(const CDQuestInfo& quest, const List<Ref<Node>>& stepPlaces);

}  // namespace QuestActions
