// One of a dye's colours in the item information.
#pragma once

#include "data/store/Row.h"
#include "ui/layout/VtUILayoutDrawItem.h"

class Label;
class Sprite;
struct DBC_ColorListData;

class VtUILayoutItemInfoDyeColorSlot final : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutItemInfoDyeColorSlot)

public:
    // VtUILayoutDyeColorSlot uses this type too. The cell of the item information accepts a null
    // ColorListData and then hides its widgets, but VtUILayoutDyeColorSlot needs a row, so its
    // cells must be built with one.
    struct ItemSlotData : VtUILayoutItem::DrawData {
        explicit ItemSlotData(Row<DBC_ColorListData> color) : ColorListData(color) {}
        Row<DBC_ColorListData> ColorListData;
    };

    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    void OnClick() override;
    // Opens the colour's popup.
    void OnDrawItemClick();

    Ref<Sprite> m_ColorSprite;
    Ref<Label> m_ColorNameLabel;
};
