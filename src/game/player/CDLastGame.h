// The mini-game that the player started last.
#pragma once

#include "core/time/VtTimeSystem.h"
#include "engine/bind/Context.h"

struct VtDBLastGame;

class CDLastGame final : public Context {
    CLASS_TYPE(CDLastGame)

public:
    void SetByDB(const VtDBLastGame& dbLastGame);

    int32_t World_ID = 0;
    int64_t MinigameStartUniqueKey = 0;
    int32_t Minigame_ID = 0;  // a row of DBC_MinigameData, or 0
    OBSERVABLE(int32_t, EnergyCost, 0)
    Date MinigameStartTime = VtTimeSystem::UtcNow();
};
