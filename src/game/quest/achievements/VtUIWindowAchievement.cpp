#include "game/quest/achievements/VtUIWindowAchievement.h"

#include "game/NotBuilt.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowAchievement, VtUIWindow)

bool VtUIWindowAchievement::IsListOpenState() const { return NotBuilt(false); }

void VtUIWindowAchievement::UpdateAchieveList() { NotBuilt(); }
