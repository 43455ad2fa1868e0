// Owns the NPCs on the player's own field: visitors, quest NPCs and summoned ones.
#pragma once

#include "core/Singleton.h"

class VtNPCManager final : public VtSingleton<VtNPCManager> {
    CLASS_TYPE(VtNPCManager)

public:
    // Loads the NPCs' behaviour, at the start of play.
    Routine Init();

    // Lets a visitor come, now or as soon as the home shows.
    void StartAutoSpwan();
    // Has the server raise how well an NPC likes the player.
    void AddGFExp(int32_t npcId, int32_t exp);

    void DespawnEveryNPC();
    void DespawnEveryQuestNPC();
    bool SetSummonNPCActive(bool flag, bool needUpdateBallon);
};
