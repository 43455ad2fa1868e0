// One entry of the player's bags, as windows see it.
#pragma once

#include "core/Properties.h"
#include "data/Row.h"
#include "engine/base/Date.h"
#include "engine/bind/Context.h"
#include "generated/enums/eItemState.h"

struct DBC_ItemData;

class CDInventoryItem : public Context {
    CLASS_TYPE(CDInventoryItem)

public:
    int32_t Item_ID = 0;
    eItemState ItemState = eItemState::None;
    bool IsEmpty = false;
    OBSERVABLE_AS(int32_t, Item_Count, ItemCountProperty, 1)

    // The row of the item; null without one.
    Row<DBC_ItemData> ItemData() const;
};

// A piece of clothing, of which each is one of its own, with two dyes.
class CDInventoryUniqItem : public CDInventoryItem {
    CLASS_TYPE(CDInventoryUniqItem)

public:
    int64_t Item_UniqueKey = 0;  // the server's
    Date BuffEndTime;
    int32_t AvatarId = 0;  // the avatar that wears it, or 0
    OBSERVABLE(int32_t, SkinColorIdA, 0)
    OBSERVABLE(int32_t, SkinColorIdB, 0)
};
