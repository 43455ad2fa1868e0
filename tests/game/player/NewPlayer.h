// Creates a player for tests that don't run the game's start-up.
#pragma once

#include "game/hud/CDLevelInfo.h"
#include "game/items/CDInventory.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/startup/VtGlobalUserMgr.h"

// Gives the game a player without any data. Engine::Reset drops the player.
inline CDUser& NewPlayer() {
    VtGlobalUserMgr* users = VtGlobalUserMgr::Get();
    if (!users->Init()) users->Clear();
    return *users->MyData();
}
