#include "game/quest/book/VtUIWindowQuestStepShortcut.h"

#include "game/NotBuilt.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowQuestStepShortcut, VtUIWindow)

Type_ShortcutType VtUIWindowQuestStepShortcut::GetShortCutType() const { return NotBuilt(Type_ShortcutType()); }
