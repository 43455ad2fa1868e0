#include "game/options/VtUIWindowGameOption.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(VtUIWindowGameOption, VtUIWindow)

void VtUIWindowGameOption::SettingLabel() { NotBuilt(); }
