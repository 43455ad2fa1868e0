#pragma once

#include "data/text/VtString.h"
#include "generated/data/DBC_ItemData.h"

// Shows a message whose text has a place for an item's name. An unknown item shows nothing.
inline void TellAboutItem(Ref_MessageBox message, int32_t itemId) {
    if (const Row<DBC_ItemData> item = DBC_ItemData::GetData(itemId, true))
        VtString::MsgBox(message, {}, item->GetName());
}
