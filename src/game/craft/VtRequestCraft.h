// The requests of crafting and reform. Each plays the progress window, and applies its reply only when the bar is full.
// After a refusal or a time-out it closes that window, and nothing has changed.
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
