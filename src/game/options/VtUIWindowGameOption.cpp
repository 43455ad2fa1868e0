#include "game/options/VtUIWindowGameOption.h"

#include "game/NotBuilt.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowGameOption, VtUIWindow)

void VtUIWindowGameOption::SettingLabel() { NotBuilt(); }
