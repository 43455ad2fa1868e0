// An item's slot with the item's name, description and size.
#pragma once

#include "data/store/Row.h"
#include "engine/scene/Component.h"

class Label;
class VtUIBaseItemSlotInfo;
struct DBC_ItemData;

class VtUIBaseItemInfo final : public Component {
    CLASS_TYPE(VtUIBaseItemInfo)

public:
    // Shows an item, unless it is null.
    void SetBaseItemInfo(Row<DBC_ItemData> item, int32_t count);
    void SetItemSlot(Row<DBC_ItemData> item, int32_t count);  // without the texts

    // Set by the layout; each may be missing.
    Ref<VtUIBaseItemSlotInfo> m_ItemSlot;
    Ref<Label> m_ItemNameLabel, m_ItemDescLabel;
    Ref<Node> m_SizeInfoWidget;
    Ref<Label> m_SizeLabel;
};
