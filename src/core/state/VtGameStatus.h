// The game's start-up state, from the logo until the player can play. VtGlobalGameStatusMgr has an action for most
// states, such as connecting to the server.
#pragma once

#include "engine/base/Containers.h"
#include "generated/enums/eVtGameStatus.h"

class VtGameStatus {
public:
    static eVtGameStatus Get() { return current; }
    // Sets the status. VtGlobalGameStatusMgr then starts the work of the new status, such as the login.
    static void Set(eVtGameStatus status);

    // Whether asset bundles are available. One of them holds the game's data tables.
    static bool IsAssetBundleAfter() { return current > eVtGameStatus::VersionCheck; }
    static bool IsPlaying() { return current == eVtGameStatus::PlayingTutorial || current == eVtGameStatus::Playing; }

    static Text mDataVersion;                        // the version of the server's tables, from its login reply
    static inline bool IsAllowSimpleNotice = true;   // whether the notice bar may ask the server for news
    static inline bool IsGC_TextureDestroy = false;  // set when there may be unused textures to free

private:
    friend class VtGlobalGameStatusMgr;
    static inline eVtGameStatus current = eVtGameStatus::None;
};
