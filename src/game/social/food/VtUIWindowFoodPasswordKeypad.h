// The keypad on which the password of a dish is set or entered.
#pragma once

#include "ui/window/VtUIWindow.h"

class CDFieldObject;
class VtPlacementObject;
enum class Ref_BalloonIconType : int32_t;

class VtUIWindowFoodPasswordKeypad final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowFoodPasswordKeypad)

public:
    // For a dish of the working field. The password is sent with the layout.
    void ShowPasswordKeypadEditMode(const std::shared_ptr<CDFieldObject>& dish);
    void ShowPasswordKeyPadInvenInfo(std::shared_ptr<CDFieldObject> cdFieldObject);

    // For a dish in a friend's home, which is eaten from when the password is right.
    void ShowPasswordkeypadFriendHome(VtPlacementObject& placeObject, Ref_BalloonIconType iconType);
};
