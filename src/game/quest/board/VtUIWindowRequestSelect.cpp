#include "game/quest/board/VtUIWindowRequestSelect.h"

#include "game/NotBuilt.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowRequestSelect, VtUIWindow)

void VtUIWindowRequestSelect::ShowRequestSelectWindow() { NotBuilt(); }

void VtUIWindowRequestSelect::SearchRequestItemByKeyword(const std::string& keyword) { NotBuilt(); }
