#include "game/social/food/VtRequestFood.h"

#include "game/NotBuilt.h"

void VtRequest::Do_GetFoodInfos(int64_t fieldObject_UniqueKey, bool checkServerTimeGap,
                                double backupPacketRecvTimeGap) {
    NotBuilt();
}

void VtRequest::Do_GetFoodInfoOne(int64_t fieldObject_UniqueKey) { NotBuilt(); }

void VtRequest::Do_PutAwayPlate(std::shared_ptr<CDFieldObject> plate, bool isEmpty) { NotBuilt(); }

bool VtRequest::Do_Eat_Food(VtPlacementObject& plate, Ref_BalloonIconType kind, bool ignorePassword,
                            const List<int32_t>& password) {
    return NotBuilt(false);
}
