/*
 * GET() yields null here, so a caller has to test the pointer before it uses the window.
 */
#include "game/timeline/images/VtCaptureManager.h"

#include "game/NotBuilt.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtCaptureManager, VtUIWindow)

VtCaptureManager* VtCaptureManager::GET() { return NotBuilt(nullptr); }

void VtCaptureManager::SetIsGetDailyRoomShareReward(bool value) { NotBuilt(); }
