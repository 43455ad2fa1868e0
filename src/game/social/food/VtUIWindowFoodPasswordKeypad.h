// The keypad on which the password of a dish is set or entered.
#pragma once

#include "ui/window/VtUIWindow.h"

class CDFieldObject;
class Toggle;
class VtObjectHandler;
class VtPlacementObject;
enum class eVtUISubState : int32_t;
enum class Ref_BalloonIconType : int32_t;

class VtUIWindowFoodPasswordKeypad final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowFoodPasswordKeypad)

public:
    void OnHideBefore() override;

    // Opens the keypad for a dish in edit mode. The password is sent when the player saves the field.
    void ShowPasswordKeypadEditMode(const std::shared_ptr<CDFieldObject>& dish);
    void ShowPasswordKeyPadInvenInfo(std::shared_ptr<CDFieldObject> cdFieldObject);
    // Opens the keypad for a dish in a friend's home. If the password is right, the player eats from the dish.
    void ShowPasswordkeypadFriendHome(VtPlacementObject& placeObject, Ref_BalloonIconType iconType);

    // Enters a key's value. 0 to 9 are digits, and 10 to 14 are villagers' badges.
    void OnButton_NumberKeypad(int32_t keyNumber);
    void OnButton_DeleteKey();
    void OnButton_ColorBadge();
    void OnButton_ApplyAll();
    void OnButton_Confirm();

    // Set by the layout.
    Ref<VtUISubState> m_subState;
    Ref<VtObjectHandler> m_objHandler;
    List<Ref<Toggle>> m_colorToggles;  // in the order of PasswordColor
    Ref<Toggle> m_allToggle;

private:
    void ShowKeypad(const CDFieldObject& dish, eVtUISubState subState);
    void ShowColor();
};

// A key of the keypad.
class VtUIFoodPasswordKey final : public Component {
    CLASS_TYPE(VtUIFoodPasswordKey)

public:
    int32_t value = 0;
    void OnClick_Key();
};
