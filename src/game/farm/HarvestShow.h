// Shows the harvest of an object before the server has answered. The object plays its harvest animation and then
// changes or disappears, and the harvested items fly to the HUD.
#pragma once

#include "data/store/Row.h"
#include "engine/base/Containers.h"
#include "engine/scene/Object.h"
#include "engine/scene/Routine.h"
#include "game/farm/FarmDisplay.h"
#include "game/hud/RewardFlight.h"

class VtPlacementObject;
struct DBC_ShopGoods;

// Data that all harvest animations of one batch share.
struct HarvestShows {
    int32_t HarvestDirectionCount = 0;  // how many harvest animations are running
    bool isRefused = false;             // the server has refused the harvest, so all animations end without a reward
    bool isAnswered = false;
    RewardFlight held;  // keeps the HUD's numbers as they are

    // Lets the HUD's numbers change again if the server has answered and all animations have ended.
    void LetGoWhenOver() {
        if (isAnswered && HarvestDirectionCount == 0) held.LetGo();
    }
};

namespace VtRequest {

Routine _Harvest_Direction(Ref<VtPlacementObject> placementObject, HarvestTotals totals,
                           std::shared_ptr<HarvestShows> shows);
// After a harvest has used up trees, asks the player whether to buy new ones. Asks once for each kind of tree.
// `removed` has the old trees' keys by item id.
Routine ReplaceTreeObjectByShopEdit(std::vector<Row<DBC_ShopGoods>> goodsList, Dict<int32_t, List<int64_t>> removed);

}  // namespace VtRequest
