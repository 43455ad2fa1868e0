/*
 * Describes the window type without fields; both of its functions only call NotBuilt.
 */
#include "game/timeline/VtCaptureManager.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(VtCaptureManager, VtUIWindow)

VtCaptureManager* VtCaptureManager::GET() { return NotBuilt(nullptr); }

void VtCaptureManager::SetIsGetDailyRoomShareReward(bool value) { NotBuilt(); }
