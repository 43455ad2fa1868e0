/*
 * Defines the two requests for food information, each of which only calls NotBuilt and uses no
 * argument.
 */
#include "game/social/VtRequestFood.h"

#include "game/NotBuilt.h"

void VtRequest::Do_GetFoodInfos(int64_t fieldObject_UniqueKey, bool checkServerTimeGap,
                                double backupPacketRecvTimeGap) {
    NotBuilt();
}

void VtRequest::Do_GetFoodInfoOne(int64_t fieldObject_UniqueKey) { NotBuilt(); }
