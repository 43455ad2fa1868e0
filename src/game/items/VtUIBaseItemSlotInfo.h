// The slot that shows an item in a window: icon, dye layers, count and marks. It takes no taps; its owner does.
#pragma once

#include "data/Row.h"
#include "engine/scene/Component.h"

class Sprite;
struct DBC_ItemData;

class VtUIBaseItemSlotInfo : public Component {
    CLASS_TYPE(VtUIBaseItemSlotInfo)

public:
    void SetItemSlot(Row<DBC_ItemData> item, int32_t Item_Count);

    Ref<Sprite> m_ItemIconSprite;
};
