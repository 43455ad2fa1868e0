#include "game/dress/dye/VtUIWindowDyePreview.h"

#include "game/NotBuilt.h"
#include "generated/data/DBC_ItemData.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowDyePreview, VtUIWindow)

void VtUIWindowDyePreview::ShowDyePreview(Row<DBC_ItemData> dye) { NotBuilt(); }
