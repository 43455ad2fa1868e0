#include "game/quest/book/CDQuestStepInfo.h"

#include "generated/data/DBC_QuestStepTable.h"

DESCRIBE_EMPTY(CDQuestStepInfo, Context)

Row<DBC_QuestStepTable> CDQuestStepInfo::StepData() const { return DBC_QuestStepTable::GetData(StepId, true); }
