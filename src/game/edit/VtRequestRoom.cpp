/*
 * Defines the routine for room names, which ends without waiting.
 */
#include "game/edit/VtRequestRoom.h"

#include "game/NotBuilt.h"

Routine VtRequest::_Room_SetName(int32_t roomFieldUniqueKey, std::string roomName) {
    NotBuilt();
    co_return;
}
