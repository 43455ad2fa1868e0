// What the villagers think of a local player.
#pragma once

#include <cstdint>

struct VtDBGFInfo;

namespace LocalDB {

// Returns the new sum.
int32_t AddGFExp(VtDBGFInfo& feelings, int32_t npcId, int32_t amount);
int32_t GetGFLevelByNPCId(VtDBGFInfo& feelings, int32_t npcId);

}  // namespace LocalDB
