#include "game/hud/VtUIPanelResultObjMgr.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(VtUIPanelResultObjMgr, Component)

void VtUIPanelResultObjMgr::AddPrice(Ref_PriceType priceType, int64_t priceValue, int64_t totalValue,
                                     int32_t& createIndex, bool isFieldWorldPos, const glm::vec3& worldPos) {
    NotBuilt();
}

void VtUIPanelResultObjMgr::AddItem(int32_t itemID, int32_t itemCount, int32_t& createIndex, bool isFieldWorldPos,
                                    const glm::vec3& worldPos) {
    NotBuilt();
}

void VtUIPanelResultObjMgr::AddExp(int64_t exp, int64_t totalExp, int32_t& createIndex, bool isFieldWorldPos,
                                   const glm::vec3& worldPos) {
    NotBuilt();
}

int32_t VtUIPanelResultObjMgr::GetResultObjectCount(Ref_RewardType rewardType) const { return NotBuilt(0); }
