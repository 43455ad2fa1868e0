#include "game/devtools/log/VtUIConsoleSlot.h"

#include "engine/asset/Fields.h"
#include "ui/widgets/VtUtilUI.h"

DESCRIBE(VtUIConsoleSlot, VtUIListViewItem, FIELD(m_ConsoleLabel))

void VtUIConsoleSlot::SetConsoleSlot(const std::string& text) { VtUtil::SetLabelText(m_ConsoleLabel.Get(), text); }
