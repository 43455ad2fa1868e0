#include "game/items/VtUIWindowItemPreview.h"

#include "game/NotBuilt.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowItemPreview, VtUIWindow)

void VtUIWindowItemPreview::ShowPreviewWindow(Row<DBC_ItemData> item) { NotBuilt(); }
