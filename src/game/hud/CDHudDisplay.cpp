#include "game/hud/CDHudDisplay.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(CDHudValue, Context)
DESCRIBE_EMPTY(CDHudDisplay, Context)

void CDHudValue::OnResultObjectIsZero() { NotBuilt(); }

void CDHudDisplay::SettingBegin(bool exp, bool gold, bool cash, bool heart, bool starjewel, bool item) { NotBuilt(); }

void CDHudDisplay::SettingEnd() { NotBuilt(); }
