#include "game/quest/board/VtUIWindowRequestInfo.h"

#include "game/NotBuilt.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowRequestInfo, VtUIWindow)

void VtUIWindowRequestInfo::UpdateUIByItemChange() { NotBuilt(); }

void VtUIWindowRequestInfo::ShowWindowForce() { NotBuilt(); }

int32_t VtUIWindowRequestInfo::CurrentRequestRequireCount() const { return NotBuilt(0); }
