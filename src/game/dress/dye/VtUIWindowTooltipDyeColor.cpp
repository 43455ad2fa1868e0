#include "game/dress/dye/VtUIWindowTooltipDyeColor.h"

#include "game/NotBuilt.h"
#include "generated/data/DBC_ItemData.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowTooltipDyeColor, VtUIWindowToolTip)

void VtUIWindowTooltipDyeColor::ShowTooltipColor(Row<DBC_ItemData> ItemData, Node& TooltipTrans,
                                                 bool enableTouchHider) {
    NotBuilt();
}
