// One of a dye's colours in the dye preview. A tap shows the colour on the character. A tooltip names the colour.
#pragma once

#include "game/dress/dye/VtUILayoutItemInfoDyeColorSlot.h"

class VtUILayoutDyeColorSlot final : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutDyeColorSlot)

public:
    using ItemSlotData = VtUILayoutItemInfoDyeColorSlot::ItemSlotData;

    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    // Whether the preview shows the cell's colour.
    bool IsSelected() const;
    // Marks the cell if it is selected.
    void CheckSelected();
    // Shows the colour on the character, and a tooltip with the colour's name.
    void ColorShowTooltip();
    void OnClick() override;

    // Set by the layout.
    Ref<Sprite> m_ColorSprite;
    Ref<Node> m_TwoColorWidget;  // shows a palette's first two colours, in place of m_ColorSprite
    Ref<Sprite> m_ColorASprite, m_ColorBSprite;
    Ref<Node> m_Selected;

private:
    void SetSlotInfo(const DBC_ColorListData& color);
};
