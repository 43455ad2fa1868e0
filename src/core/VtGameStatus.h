// Where the game is on its way from the logo to play, for rooms below the manager that leads it there. That manager,
// VtGlobalGameStatusMgr, derives from this class and makes each change.
#pragma once

#include "engine/scene/Callback.h"
#include "generated/enums/eVtGameStatus.h"

class VtGameStatus {
public:
    static eVtGameStatus GetCurrentStatus() { return m_currentStatus; }
    // The manager may refuse, and may go on to another status at once. Without it the status is simply taken over.
    static void SetCurrentStatus(eVtGameStatus status) {
        if (changeStatus)
            changeStatus(status);
        else
            m_currentStatus = status;
    }

    static inline bool IsGC_TextureDestroy = false;  // windows have gone, and with them the last use of some textures
    static inline Text mDataVersion;                // of the server's tables, as its login reply says
    static inline bool IsAllowSimpleNotice = true;  // whether the notice bar may ask the server for news

protected:
    static inline eVtGameStatus m_currentStatus = eVtGameStatus::None;
    static inline Callback<eVtGameStatus> changeStatus;
};
