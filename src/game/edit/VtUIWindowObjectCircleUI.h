// The ring of buttons around the object that the player holds: flip, sell, put away, cancel, information, confirm, and
// a dish's password. It follows the object and decides which buttons work; VtUIRoomEditHandler handles their taps.
#pragma once

#include "ui/window/VtUIWindow.h"

class Button;
class Label;
class Sprite;
class VtPlacementObject;
class VtUIChildWidgetAlign;

class VtUIWindowObjectCircleUI final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowObjectCircleUI)

public:
    void ShowCircleUI();
    void OnUpdateUI() override;
    void UpdateFoodPasswordState();
    void HideCircleUI();
    void OnHideAfter() override;

    bool isShow = false;
    bool isOnHideAfter = true;  // the window has finished hiding

    // Set by the layout.
    Ref<Node> DragArea_BG;  // the ring
    Ref<Button> FlipButton, SellButton, KeepButton, CancelButton, InfoButton, ComfirmButton, FoodPasswordButton;
    // LockNumbersLabel shows a password that has only digits. GroupLockPasswordWidget shows a password that contains
    // villagers' badges.
    Ref<Label> UnlockLabel, LockNumbersLabel;
    Ref<Node> GroupLockPasswordWidget;
    List<Ref<Label>> GroupPasswordNumberLabel;
    List<Ref<Sprite>> GroupPasswordNPCSprite;
    Ref<Sprite> LockIconSprite;
    Ref<VtUIChildWidgetAlign> PasswordAlign;

private:
    void EnableSellAndKeep(VtPlacementObject& held);
    void ShowPassword(const List<int32_t>& entries);
    void Follow();
};
