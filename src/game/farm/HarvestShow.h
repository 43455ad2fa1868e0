// The harvest of one object as the player sees it, ahead of the server's answer: the object plays its animation,
// becomes what it is after a harvest, and its yield flies to the HUD.
#pragma once

#include "data/store/Row.h"
#include "engine/base/Containers.h"
#include "engine/scene/Object.h"
#include "engine/scene/Routine.h"
#include "game/farm/FarmDisplay.h"
#include "game/hud/RewardFlight.h"

class VtPlacementObject;
struct DBC_ShopGoods;

// What a batch of harvests shares with its running animations.
struct HarvestShows {
    int32_t HarvestDirectionCount = 0;  // how many harvest animations are running
    bool isRefused = false;             // the server has refused: all animations end at once, and no yield flies
    bool isAnswered = false;
    RewardFlight held;  // keeps the HUD's numbers as they are

    // Lets the HUD's numbers change again when all is over. Call it after each animation and after the server's answer.
    void LetGoWhenOver() {
        if (isAnswered && HarvestDirectionCount == 0) held.LetGo();
    }
};

namespace VtRequest {

Routine _Harvest_Direction(Ref<VtPlacementObject> placementObject, HarvestTotals totals,
                           std::shared_ptr<HarvestShows> shows);
// For each kind of tree that a harvest has used up, offers to buy new ones. `removed` has the trees' keys by item id.
Routine ReplaceTreeObjectByShopEdit(std::vector<Row<DBC_ShopGoods>> goodsList, Dict<int32_t, List<int64_t>> removed);

}  // namespace VtRequest
