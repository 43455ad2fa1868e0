#include "game/pet/expedition/VtRequestExpedition.h"

#include "game/NotBuilt.h"
#include "ui/window/VtUIGlobalWindowMgr.h"

Routine VtRequest::_GetHabSeasonRecord() {
    NotBuilt();
    VtUIGlobalWindowMgr::Get()->ShowWindow(eVtWindowType::AirBalloon_main, true);  // says "Coming soon!"
    co_return;
}
