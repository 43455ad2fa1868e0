// A tooltip that goes through the colours of a dye.
#pragma once

#include "data/Row.h"
#include "ui/common/VtUIWindowToolTip.h"

struct DBC_ItemData;

class VtUIWindowTooltipDyeColor final : public VtUIWindowToolTip {
    CLASS_TYPE(VtUIWindowTooltipDyeColor)

public:
    void ShowTooltipColor(Row<DBC_ItemData> ItemData, Node& TooltipTrans, bool enableTouchHider);
};
