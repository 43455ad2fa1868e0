#include "game/items/VtRequestInventory.h"

#include "game/edit/CDEditMode.h"
#include "game/items/CDPopupExtend.h"
#include "game/NotBuilt.h"
#include "game/server/RequestRules.h"
#include "generated/net/localitems.h"
#include "generated/net/player.h"
#include "generated/net/shop.h"

Routine VtRequest::_Inven_Extend() {
    NotBuilt();
    co_return;
}

Routine VtRequest::_DressRoom_Inven_Extend() {
    NotBuilt();
    co_return;
}
