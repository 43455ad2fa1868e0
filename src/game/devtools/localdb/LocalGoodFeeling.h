// What the villagers think of a local player.
#pragma once

#include <cstdint>

struct VtDBGFInfo;

namespace LocalDB {

// Lets the player know a villager, who then stands in the guide book and can be invited. It is enough that a story or
// something on offer depends on his affection.
void Meet(VtDBGFInfo& feelings, int32_t npcId);

// The points with a villager; 0 for one without such levels. Whom the player hasn't met thinks of him as the tables
// say.
int32_t GetGFExp(const VtDBGFInfo& feelings, int32_t npcId);
// Returns the new sum.
int32_t AddGFExp(VtDBGFInfo& feelings, int32_t npcId, int32_t amount);
int32_t GetGFLevelByNPCId(const VtDBGFInfo& feelings, int32_t npcId);

}  // namespace LocalDB
