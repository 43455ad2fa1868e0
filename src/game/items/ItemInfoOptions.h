// The item that the information window shows, and where this window was opened. The sections and buttons depend on
// both.
#pragma once

#include "data/store/Row.h"
#include "generated/enums/eItemState.h"

struct DBC_ReformItemData;

struct ItemInfoOptions {
    int32_t Item_ID = 0;
    eItemState Item_State = eItemState::None;  // if this is IsGetItem, the window shows where to get the item
    bool IsFieldObject = false;
    bool IsMine = false;  // if false, the window has no buttons to sell or use the item
    int32_t Item_Count = 1;
    int32_t GoodsId = 0;  // if not 0, the player can buy the item in the window
    int32_t remainFoodCount = 0;
    bool haveEatingUser = false;
    bool showSellButton = true, showUseButton = true, showFoodButton = false;
    bool IsShowFavorite = false;
    Row<DBC_ReformItemData> dbcReformdata = nullptr;  // ignored if Item_ID is already a reformed item's id
    bool isInGuild = false;
    bool haveAuthorityEditing = true;
    int32_t SkinColorAId = 0, SkinColorBId = 0;  // the colours of a dyed piece of clothing
};
