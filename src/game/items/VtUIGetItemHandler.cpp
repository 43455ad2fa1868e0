#include "game/items/VtUIGetItemHandler.h"

#include "engine/asset/Fields.h"
#include "engine/asset/Messages.h"
#include "game/items/CDItemInfo.h"
#include "generated/data/DBC_ItemData.h"

DESCRIBE(VtUIGetItemHandler, Component, FIELD(QuickMove))
HANDLERS(VtUIGetItemHandler, HANDLER(OnButton_GetItemQuickMove))

void VtUIGetItemHandler::OnButton_GetItemQuickMove() {
    if (const Row<DBC_ItemData> item = CDItemInfo::Get()->CurrentItemData())
        VtGetItemMgr::OnClickQuickMove(QuickMove, item);
}
