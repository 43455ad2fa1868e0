// Owns the NPCs on the player's own field: visitors, quest NPCs and summoned ones.
#pragma once

#include "core/Singleton.h"

class VtNPCManager final : public VtSingleton<VtNPCManager> {
    CLASS_TYPE(VtNPCManager)

public:
    // Loads the NPCs' behaviour, at the start of play.
    Routine Init();

    void DespawnEveryNPC();
    void DespawnEveryQuestNPC();
    bool SetSummonNPCActive(bool flag, bool needUpdateBallon);
};
