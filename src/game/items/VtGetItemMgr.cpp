#include "game/items/VtGetItemMgr.h"

#include "game/NotBuilt.h"

bool VtGetItemMgr::IsPlaceByUILinkTypeObject(Ref_UiLinkType link, bool isFriendHome) { return NotBuilt(true); }
