#include "game/social/food/VtUIWindowFoodPasswordUnlock.h"

#include "game/NotBuilt.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowFoodPasswordUnlock, VtUIWindow)

void VtUIWindowFoodPasswordUnlock::ShowFoodPasswordUnlock(std::shared_ptr<CDFieldObject> cdFieldObject,
                                                          bool isEditMode) {
    NotBuilt();
}
