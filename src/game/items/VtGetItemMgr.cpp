#include "game/items/VtGetItemMgr.h"

#include "game/NotBuilt.h"

bool VtGetItemMgr::IsPlaceByUILinkTypeObject(Ref_UiLinkType link, bool isFriendHome) { return NotBuilt(true); }

eQuickMove VtGetItemMgr::GetItemQuickMove(int32_t itemId, eItemState state) { return NotBuilt(eQuickMove::None); }

void VtGetItemMgr::OnClickQuickMove(eQuickMove place, Row<DBC_ItemData> item) { NotBuilt(); }
