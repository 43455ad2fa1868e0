#include "game/quest/book/VtUIWindowQuestRetentionMain.h"

#include "game/NotBuilt.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowQuestRetentionMain, VtUIWindow)

void VtUIWindowQuestRetentionMain::UpdateQuestList() { NotBuilt(); }

int32_t VtUIWindowQuestRetentionMain::CurrentQuestRequireCount(int32_t CurrentTargetItemId) const {
    return NotBuilt(0);
}
