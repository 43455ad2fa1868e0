#include "game/quest/book/CDQuest.h"

#include "game/NotBuilt.h"
#include "game/player/CDCompleteCallbackTimer.h"
#include "generated/net/dbprogress.h"

DESCRIBE(CDQuest, Context, OBSERVED(QuestRetentionIconShow), FIELD(RetentionQuestEndTimer))

void CDQuest::SetByDB(const Dict<int32_t, UserQuest>& quests) { NotBuilt(); }

void CDQuest::SetByDB(const VtDBQuest& record) { NotBuilt(); }

void CDQuest::UpdateStepTypeGiveItem() { NotBuilt(); }

void CDQuest::SetByDB(const List<PeriodicEvent>& periodicQuests) { NotBuilt(); }

void CDQuest::SetQuestInfo(const Dict<int32_t, UserQuest>& quests) { NotBuilt(); }

void CDQuest::SetQuestInfo(const Dict<int32_t, VtDBQuestInfo>& quests) { NotBuilt(); }

std::shared_ptr<CDQuestStepInfo> CDQuest::GetShortCutInfo() const { return NotBuilt(nullptr); }
