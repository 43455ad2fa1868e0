// For tests of code that needs a player, without running start-up.
#pragma once

#include "game/hud/CDLevelInfo.h"
#include "game/items/CDInventory.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/startup/VtGlobalUserMgr.h"

// Makes an empty player the game's own. Engine::Reset drops it.
inline CDUser& NewPlayer() {
    VtGlobalUserMgr* users = VtGlobalUserMgr::Get();
    if (!users->Init()) users->Clear();
    return *users->MyData();
}
