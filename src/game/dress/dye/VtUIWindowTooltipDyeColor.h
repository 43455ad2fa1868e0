// A tooltip below a cell, with the name and a sample of a colour or a dye. A dye's sample shows its colours in turn.
#pragma once

#include "game/dress/dye/DyeColorCycle.h"
#include "ui/common/VtUIWindowToolTip.h"

class Sprite;
class VtUICustomColorInfo;

class VtUIWindowTooltipDyeColor final : public VtUIWindowTooltipString {
    CLASS_TYPE(VtUIWindowTooltipDyeColor)

public:
    // Show a colour, or the colours of a dye. Null does nothing.
    void ShowTooltip(Row<DBC_ColorListData> dbcColorData, Node& TooltipTrans, bool enableTouchHider);
    void ShowTooltipColor(Row<DBC_ItemData> ItemData, Node& TooltipTrans, bool enableTouchHider);

    void OnUpdateUI() override;

    // Set by the layout.
    Ref<Sprite> DyeColor;
    Ref<VtUICustomColorInfo> CustomColor;  // shows the colours of a palette; DyeColor shows a single colour
    float ChangeTime = 0.5f;               // seconds from one colour to the next

private:
    void Show(const std::string& name, int32_t colorId, Node& target, bool enableTouchHider);

    DyeColorCycle colors;
};
