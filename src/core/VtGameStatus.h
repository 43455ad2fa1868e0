// Where the game is on its way from the logo to play, for everyone who asks. The status manager of the start-up room
// owns it: a change asked for here runs all that belongs to the new status before the call returns.
#pragma once

#include <functional>

#include "engine/base/Containers.h"
#include "generated/enums/eVtGameStatus.h"

class VtGameStatus {
public:
    static eVtGameStatus Get() { return current; }
    // Without the manager, as in tests, the status is simply taken over.
    static void Set(eVtGameStatus status) {
        if (change)
            change(status);
        else
            current = status;
    }

    // Texts and boxes of the tables, and bundles, can be used.
    static bool IsAssetBundleAfter() { return current > eVtGameStatus::VersionCheck; }
    static bool IsPlaying() { return current == eVtGameStatus::PlayingTutorial || current == eVtGameStatus::Playing; }

    static inline Text mDataVersion;                 // of the server's tables, as its login reply says
    static inline bool IsAllowSimpleNotice = true;   // whether the notice bar may ask the server for news
    static inline bool IsGC_TextureDestroy = false;  // windows have gone, and with them the last use of some textures

private:
    friend class VtGlobalGameStatusMgr;
    static inline eVtGameStatus current = eVtGameStatus::None;
    static inline std::function<void(eVtGameStatus)> change;
};
