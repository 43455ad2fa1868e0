#include "game/quest/book/VtUIWindowRoomQuest.h"

#include "game/NotBuilt.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowRoomQuest, VtUIWindow)

bool VtUIWindowRoomQuest::IsListOpenState() const { return NotBuilt(false); }

void VtUIWindowRoomQuest::UpdateQuestList() { NotBuilt(); }
