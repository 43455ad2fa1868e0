// Where the game is on its way from the logo to play. VtGlobalGameStatusMgr owns the status: a change runs the action
// of the new status before the call returns.
#pragma once

#include "engine/base/Containers.h"
#include "generated/enums/eVtGameStatus.h"

class VtGameStatus {
public:
    static eVtGameStatus Get() { return current; }
    // Without the manager, as in tests, the status is simply taken over.
    static void Set(eVtGameStatus status);

    // Texts and boxes of the tables, and bundles, can be used.
    static bool IsAssetBundleAfter() { return current > eVtGameStatus::VersionCheck; }
    static bool IsPlaying() { return current == eVtGameStatus::PlayingTutorial || current == eVtGameStatus::Playing; }

    static inline Text mDataVersion;                 // of the server's tables, as its login reply says
    static inline bool IsAllowSimpleNotice = true;   // whether the notice bar may ask the server for news
    static inline bool IsGC_TextureDestroy = false;  // windows have gone, and with them the last use of some textures

private:
    friend class VtGlobalGameStatusMgr;
    static inline eVtGameStatus current = eVtGameStatus::None;
};
