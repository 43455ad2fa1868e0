#include "game/social/food/VtUIWindowFoodPasswordKeypad.h"

#include "game/field/model/CDFieldObject.h"
#include "game/NotBuilt.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowFoodPasswordKeypad, VtUIWindow)

void VtUIWindowFoodPasswordKeypad::ShowPasswordKeypadEditMode(const std::shared_ptr<CDFieldObject>& dish) {
    NotBuilt();
    ShowWindow();
}

void VtUIWindowFoodPasswordKeypad::ShowPasswordKeyPadInvenInfo(std::shared_ptr<CDFieldObject> cdFieldObject) {
    NotBuilt();
    ShowWindow();
}

void VtUIWindowFoodPasswordKeypad::ShowPasswordkeypadFriendHome(VtPlacementObject& placeObject,
                                                                Ref_BalloonIconType iconType) {
    NotBuilt();
}
