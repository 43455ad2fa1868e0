#pragma once

#include "data/text/VtString.h"
#include "generated/data/DBC_ItemData.h"

// Shows a message with an item's name in its text. Does nothing for an unknown item.
inline void TellAboutItem(Ref_MessageBox message, int32_t itemId) {
    if (const Row<DBC_ItemData> item = DBC_ItemData::GetData(itemId, true))
        VtString::MsgBox(message, {}, item->GetName());
}
