/*
 * Fills a panel for one item: the embedded slot draws the icon and the count, while this class
 * writes the name, description and size around it.
 */
#include "game/items/slots/VtUIBaseItemInfo.h"

#include "engine/asset/Fields.h"
#include "engine/ui/Label.h"
#include "game/items/slots/ItemTexts.h"
#include "game/items/slots/VtUIBaseItemSlotInfo.h"
#include "generated/data/DBC_ItemData.h"
#include "ui/widgets/VtUtilUI.h"

DESCRIBE(VtUIBaseItemInfo, Component, FIELD(m_ItemSlot), FIELD(m_ItemNameLabel), FIELD(m_ItemDescLabel),
         FIELD(m_SizeInfoWidget), FIELD(m_SizeLabel))

void VtUIBaseItemInfo::SetBaseItemInfo(Row<DBC_ItemData> item, int32_t count) {
    if (!item) return;
    SetItemSlot(item, count);
    VtUtil::SetLabelText(m_ItemNameLabel.Get(), item->GetName());
    VtUtil::SetLabelText(m_ItemDescLabel.Get(), ItemTexts::GetDescription(*item));
    // Both sides must be at least 1. An item of 2 x 0 hides the size widget, and the label's text
    // is then left as it was.
    const bool hasSize = item->PlaceWidth >= 1 && item->PlaceHeight >= 1;
    VtUtil::SetActive(m_SizeInfoWidget.Get(), hasSize);
    if (hasSize) VtUtil::SetLabelText(m_SizeLabel.Get(), ItemTexts::GetSize(item->PlaceWidth, item->PlaceHeight));
}

void VtUIBaseItemInfo::SetItemSlot(Row<DBC_ItemData> item, int32_t count) {
    if (m_ItemSlot) m_ItemSlot->SetItemSlot(item, count);
}
