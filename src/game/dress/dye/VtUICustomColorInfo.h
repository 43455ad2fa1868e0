// Shows the two to five colours of a palette side by side. Its layout is Item/Palette.template.
#pragma once

#include "engine/base/Containers.h"
#include "engine/scene/Component.h"
#include "ui/widgets/VtUtilItemDisplay.h"

struct DBC_ItemData;

class VtUICustomColorInfo final : public Component, public VtCustomColorDisplay {
    CLASS_TYPE(VtUICustomColorInfo)

public:
    // Shows a palette. Hides the widget if the colour is null or plain.
    void SetCustomColor(Row<DBC_ColorListData> dbcColorListData, bool isUseLensColor);
    void SetCustomColor(Row<DBC_ColorListData> color) override { SetCustomColor(color, false); }
    // Shows the palette that a piece of clothing is dyed with. For lenses, a colour id of 0 stands for the item's own
    // colour.
    void SetItemColors(Row<DBC_ItemData> item, int32_t colorIdA, int32_t colorIdB);
    void OnButton_ColorTooltip();

    // Set by the layout. Group3 is for palettes of three colours. The sprites in ApplyColorAList show the first colour.
    Ref<Node> Group2, Group3, Group4, Group5;
    List<Ref<Sprite>> ApplyColorAList, ApplyColorBList, ApplyColorCList, ApplyColorDList, ApplyColorEList;

private:
    Row<DBC_ColorListData> m_ColorListData = nullptr;
};
