/*
 * The coroutine calls NotBuilt and ends without waiting for anything.
 */
#include "game/pet/VtRequestExpedition.h"

#include "game/NotBuilt.h"

Routine VtRequest::_GetHabSeasonRecord() {
    NotBuilt();
    co_return;
}
