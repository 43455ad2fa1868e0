// Shows the two to five colours of a palette side by side. Layouts take it from Item/Palette.
#pragma once

#include "engine/base/Containers.h"
#include "engine/scene/Component.h"
#include "ui/widgets/VtUtilItemDisplay.h"

class VtUICustomColorInfo final : public Component, public VtCustomColorDisplay {
    CLASS_TYPE(VtUICustomColorInfo)

public:
    // Null and plain colours hide the widget.
    void SetCustomColor(Row<DBC_ColorListData> dbcColorListData, bool isUseLensColor);
    void SetCustomColor(Row<DBC_ColorListData> color) override { SetCustomColor(color, false); }
    void OnButton_ColorTooltip();

    // Set by the layout: a group for each size of palette, and the sprites that take each entry.
    Ref<Node> Group2, Group3, Group4, Group5;
    List<Ref<Sprite>> ApplyColorAList, ApplyColorBList, ApplyColorCList, ApplyColorDList, ApplyColorEList;

private:
    Row<DBC_ColorListData> m_ColorListData = nullptr;
};
