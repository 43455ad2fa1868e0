// The quest book of a local player.
#pragma once

#include <span>

#include "engine/base/Containers.h"

enum class Ref_StepType : int32_t;
struct VtDBQuest;
struct VtDBQuestInfo;
struct VtDBUser;

namespace LocalDB {

// Brings the open steps of these kinds up to date after the player has done something with an item, so often. The
// quests that this changes are added to the list, which a reply carries as ChangeQuestDict.
void CheckQuest(VtDBUser& user, Dict<int32_t, VtDBQuestInfo>& changed, std::span<const Ref_StepType> stepTypes,
                int32_t itemId = 0, int32_t value = 0);

// The open steps of a kind: the quest by step; null without any.
const Dict<int32_t, int32_t>* GetStepTypeDict(const VtDBQuest& quests, Ref_StepType stepType);

}  // namespace LocalDB
