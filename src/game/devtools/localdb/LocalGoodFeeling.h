// What the villagers think of a local player.
#pragma once

#include <cstdint>

struct VtDBGFInfo;

namespace LocalDB {

// Lets the player meet a villager, who then appears in the guide book and can be invited. Called when a quest, a
// request on the board or a condition involves the villager.
void Meet(VtDBGFInfo& feelings, int32_t npcId);

// Returns how much a villager likes the player, in points. Until the player meets the villager, this is a starting
// value from the tables. Always 0 for villagers without IsGFTable in the table NpcData.
int32_t GetGFExp(const VtDBGFInfo& feelings, int32_t npcId);
// Adds `amount` to the points that show how much a villager likes the player. Returns the new sum.
int32_t AddGFExp(VtDBGFInfo& feelings, int32_t npcId, int32_t amount);
int32_t GetGFLevelByNPCId(const VtDBGFInfo& feelings, int32_t npcId);

}  // namespace LocalDB
