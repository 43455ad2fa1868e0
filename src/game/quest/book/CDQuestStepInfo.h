// One step of a quest in the player's book.
#pragma once

#include "data/store/Row.h"
#include "engine/bind/Context.h"

struct DBC_QuestStepTable;

class CDQuestStepInfo final : public Context {
    CLASS_TYPE(CDQuestStepInfo)

public:
    // Null for an unknown step.
    Row<DBC_QuestStepTable> StepData() const;

    int32_t StepId = 0;
};
