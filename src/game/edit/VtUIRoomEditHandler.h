// Handles the taps on one button of the edit mode. The layout sets the button's type. The handler checks whether a tap
// is allowed, and calls the object manager, the edit window and the skin manager.
#pragma once

#include "engine/scene/Callback.h"
#include "engine/scene/Component.h"

class VtUIWindowRoomBottomEdit;
enum class RoomViewModeButtonType : int32_t;

enum class RoomEditButtonType : int32_t {
    Confirm = 0,  // puts the held object down, or closes skin editing
    Cancel = 1,
    ItemInfo = 2,
    Sell = 3,
    Keep = 4,
    RollBack = 5,
    EditComplete = 6,
    Flip = 7,
    EDITSKIN = 8,
    FLOORSKIN = 9,  // this and the next two do nothing
    WALLSKIN = 10,
    BACKGROUNDSKIN = 11,
    Confirm_CircleUI = 12,  // like Confirm, but first locks a new dish with the last password that the player has set
    FoodPassword = 13
};
ENUM_TYPE(RoomEditButtonType)

class VtUIRoomEditHandler final : public Component {
    CLASS_TYPE(VtUIRoomEditHandler)

public:
    using _OnAfterCancelEditFunc = Callback<>;

    void OnClick();
    bool IsClickPossible() const;

    // The actions of some buttons. Other classes call them, too.
    static void Confirm();
    static void OnCancelByType();
    static void SetEditSkinMode();
    // Leaves the edit without saving.
    static void EditModeCancel(const _OnAfterCancelEditFunc& onAfterCancelEditFunc = {});

    // Whether the button's object is the music box that is playing.
    bool IsActiveMusicBoxEdit() const;

    RoomEditButtonType buttonType = RoomEditButtonType::Confirm;

private:
    void OnEnabled() override;

    void Act(VtUIWindowRoomBottomEdit& window);
    void CallPopupSell();
    void Keep();
    void AskAboutMusic(void (VtUIRoomEditHandler::*action)());
    int64_t TargetKey() const;

    int64_t FieldObject_ClientKey = 0;  // the object to act on; set by OnClick
};

// When the player taps this button, the field changes from the view mode `buttonType` to the next mode.
class VtUIRoomViewModeHandler final : public Component {
    CLASS_TYPE(VtUIRoomViewModeHandler)

public:
    void OnClick();

    RoomViewModeButtonType buttonType{};
};
