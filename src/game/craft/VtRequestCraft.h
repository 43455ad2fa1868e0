// Requests for crafting and reforming. They show the progress window, and apply the server's reply when the bar is
// full. If a request fails, it closes the progress window, and shows no result.
#pragma once

#include "data/store/Row.h"
#include "engine/scene/Routine.h"
#include "game/analytics/TPRecords.h"

class CDReformDetailSlot;
struct DBC_CraftingData;

struct CraftOrder {
    Row<DBC_CraftingData> recipe = nullptr;
    int32_t count = 1;
    int64_t workbenchKey = 0;  // the server's key of the workbench
    TPCraftInfo report = {};
};

namespace VtRequest {

Routine _MakeItem(CraftOrder order);
// Reforms one item of the entry's stack.
Routine _Request_Reform(std::shared_ptr<CDReformDetailSlot> entry);

}  // namespace VtRequest
