// Tells when a villager comes to a dish that the player has set out, and what the villager brings.
#pragma once

#include "generated/data/DBC_NpcInviteRewTable.h"

// The row that says when a villager comes and what they bring. Null for a villager who never comes.
inline Row<DBC_NpcInviteRewTable> GetGuestTerms(int32_t npcId) {
    Row<DBC_NpcInviteRewTable> terms = nullptr;
    for (const Row<DBC_NpcInviteRewTable> row : DBC_NpcInviteRewTable::GetAll())
        if (row->NpcId == npcId && (!terms || row->NpcRewId < terms->NpcRewId)) terms = row;
    return terms;
}
