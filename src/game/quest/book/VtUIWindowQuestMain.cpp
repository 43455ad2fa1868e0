#include "game/quest/book/VtUIWindowQuestMain.h"

#include "game/NotBuilt.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowQuestMain, VtUIWindow)

void VtUIWindowQuestMain::UpdateQuestInfo() { NotBuilt(); }

VtUIWindowQuestMain::eSetQuestInfoResult VtUIWindowQuestMain::SetQuestInfo(int32_t QuestID) {
    return NotBuilt(eSetQuestInfoResult::None);
}

int32_t VtUIWindowQuestMain::CurrentQuestRequireCount(int32_t CurrentTargetItemId) const { return NotBuilt(0); }
void VtUIWindowQuestMain::OutQuestNpc() { NotBuilt(); }
