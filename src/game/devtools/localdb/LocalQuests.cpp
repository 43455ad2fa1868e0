#include "game/devtools/localdb/LocalQuests.h"

#include "game/NotBuilt.h"
#include "generated/net/dbprogress.h"

void LocalDB::CheckQuest(VtDBUser& user, Dict<int32_t, VtDBQuestInfo>& changed, std::span<const Ref_StepType> stepTypes,
                         int32_t itemId, int32_t value) {
    NotBuilt();
}

const Dict<int32_t, int32_t>* LocalDB::GetStepTypeDict(const VtDBQuest& quests, Ref_StepType stepType) {
    const Dict<int32_t, int32_t>* steps = quests.StepTypeIDDcit.Find(stepType);
    return steps && !steps->empty() ? steps : nullptr;
}
