// Where the game is on its way from the logo to play, for everyone who asks. The status manager of the start-up room
// owns it: a change asked for here runs all that belongs to the new status before the call returns.
#pragma once

#include <functional>

#include "generated/enums/eVtGameStatus.h"

class VtGameStatus {
public:
    static eVtGameStatus Get() { return current; }
    static void Set(eVtGameStatus status) { if (change) change(status); }

    // Texts and boxes of the tables, and bundles, can be used.
    static bool IsAssetBundleAfter() { return current > eVtGameStatus::VersionCheck; }
    static bool IsPlaying() { return current == eVtGameStatus::PlayingTutorial || current == eVtGameStatus::Playing; }

private:
    friend class VtGlobalGameStatusMgr;
    static inline eVtGameStatus current = eVtGameStatus::None;
    static inline std::function<void(eVtGameStatus)> change;
};
