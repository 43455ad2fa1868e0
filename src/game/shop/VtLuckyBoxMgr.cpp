/*
 * Sends every call on the catalogue to NotBuilt. The two getters return what it makes of their
 * arguments, an empty vector and the id 0.
 */
#include "game/shop/VtLuckyBoxMgr.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(VtLuckyBoxMgr, Component)

void VtLuckyBoxMgr::SetByNimbo(const List<LuckyBox>& luckyBoxes,
                               const Dict<int32_t, UserLuckyBoxInfo>& userLuckyBoxInfos) {
    NotBuilt();
}

Routine VtLuckyBoxMgr::_Request_EtcData() {
    NotBuilt();
    co_return;
}

std::vector<VtLuckyBoxMgr::FreeBox> VtLuckyBoxMgr::GetFreeBoxes() const { return NotBuilt(std::vector<FreeBox>()); }

int32_t VtLuckyBoxMgr::GetLuckyBoxId(int32_t itemid) const { return NotBuilt(0); }
