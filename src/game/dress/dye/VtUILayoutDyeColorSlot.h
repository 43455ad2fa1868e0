// One of a dye's colours in the dye preview. A tap puts it on display and names it.
#pragma once

#include "data/Row.h"
#include "ui/layout/VtUILayoutDrawItem.h"

class Sprite;
struct DBC_ColorListData;

class VtUILayoutDyeColorSlot final : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutDyeColorSlot)

public:
    struct ItemSlotData : VtUILayoutItem::DrawData {
        explicit ItemSlotData(Row<DBC_ColorListData> color) : ColorData(color) {}
        Row<DBC_ColorListData> ColorData;
    };

    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    // Marks the cell if the preview has its colour on display.
    void CheckSelected();
    void OnClick() override;

    // Set by the layout.
    Ref<Sprite> m_ColorSprite;
    Ref<Node> m_TwoColorWidget;  // takes its place for a palette, with the first two colours
    Ref<Sprite> m_ColorASprite, m_ColorBSprite;
    Ref<Node> m_Selected;

private:
    void SetSlotInfo(const DBC_ColorListData& color);
    void ColorShowTooltip(const DBC_ColorListData& color);
};
