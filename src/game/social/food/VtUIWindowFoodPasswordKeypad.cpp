/*
 * Drives one keypad in three modes: a dish in edit mode, a dish from the inventory view and a dish
 * in a friend's home. The password, the colour and the dish live in the shared CDFoodPassword, and
 * the window only passes on key presses and toggles. The mode is kept in m_subState, and
 * OnButton_Confirm reads it there to choose the request.
 */
#include "game/social/food/VtUIWindowFoodPasswordKeypad.h"

#include "engine/asset/Fields.h"
#include "engine/ui/Toggle.h"
#include "game/characters/VtObjectHandler.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/social/food/CDFoodPassword.h"
#include "generated/enums/eVtUISubState.h"
#include "ui/widgets/VtUISubState.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowFoodPasswordKeypad, VtUIWindow, FIELD(m_subState), FIELD(m_objHandler), FIELD(m_colorToggles),
         FIELD(m_allToggle))
HANDLERS(VtUIWindowFoodPasswordKeypad, HANDLER(OnButton_DeleteKey), HANDLER(OnButton_ColorBadge),
         HANDLER(OnButton_ApplyAll), HANDLER(OnButton_Confirm))
DESCRIBE(VtUIFoodPasswordKey, Component, FIELD(value))
HANDLERS(VtUIFoodPasswordKey, HANDLER(OnClick_Key))

namespace {

CDFoodPassword& Password() { return *CDFoodPassword::Get(); }

// States are compared by name, since the widget reports its last state as a name. A missing widget
// counts as being in no state.
bool IsIn(const Ref<VtUISubState>& piece, eVtUISubState state) {
    return piece && piece->LastSubStateName() == TypeOf<eVtUISubState>().NameOf(int64_t(state));
}

}  // namespace

void VtUIWindowFoodPasswordKeypad::ShowPasswordKeypadEditMode(const std::shared_ptr<CDFieldObject>& dish) {
    ShowKeypad(*dish, eVtUISubState::Password_Keypad_Editmode);
    Password().SetFieldObjectFromEditMode(dish);
    // Comes after the dish has been handed over, so that the toggles show the colour that
    // CDFoodPassword holds for this dish.
    ShowColor();
}

void VtUIWindowFoodPasswordKeypad::ShowPasswordKeyPadInvenInfo(std::shared_ptr<CDFieldObject> cdFieldObject) {
    ShowKeypad(*cdFieldObject, eVtUISubState::Password_Keypad_Inven_Info);
    Password().SetFieldObject(cdFieldObject, true);
    ShowColor();
}

void VtUIWindowFoodPasswordKeypad::ShowPasswordkeypadFriendHome(VtPlacementObject& placeObject,
                                                                Ref_BalloonIconType iconType) {
    // Without context data there is no dish to show, so the window does not open at all.
    if (!placeObject.contextData) return;
    ShowKeypad(*placeObject.contextData, eVtUISubState::Password_Keypad_Friend_Home);
    Password().SetFriendFieldObject(placeObject, iconType);
}

void VtUIWindowFoodPasswordKeypad::ShowKeypad(const CDFieldObject& dish, eVtUISubState subState) {
    SetContext(CDFoodPassword::Get());
    ShowWindow();
    // Has to come before SetState, which would make the old and the new mode look the same. The
    // last password is dropped when the mode changes, for instance from edit mode to a friend's
    // home, and kept when the keypad opens again in the same mode.
    if (!IsIn(m_subState, subState)) Password().ClearLastPassword();
    if (m_subState) m_subState->SetState(subState, true);
    if (m_objHandler) m_objHandler->SpawnFieldObjectInUI(dish.Item_ID(), 0);
    if (m_allToggle) m_allToggle->Set(false, false);
}

void VtUIWindowFoodPasswordKeypad::ShowColor() {
    // The toggle's index is the colour's enum value, so a colour with value 2 switches on the
    // third toggle and switches off the others.
    for (size_t i = 0; i < m_colorToggles.size(); ++i)
        if (m_colorToggles[i]) m_colorToggles[i]->Set(i == size_t(Password().foodPasswordColor()), false);
}

void VtUIWindowFoodPasswordKeypad::OnHideBefore() {
    VtUIWindow::OnHideBefore();
    if (m_objHandler) m_objHandler->DespawnObject();
}

void VtUIWindowFoodPasswordKeypad::OnButton_NumberKeypad(int32_t keyNumber) {
    Password().SetPasswordNumber(keyNumber, true);
}

void VtUIWindowFoodPasswordKeypad::OnButton_DeleteKey() { Password().RemovePasswordNumber(); }

void VtUIWindowFoodPasswordKeypad::OnButton_ColorBadge() {
    // Reads the colour back from the toggles. With none switched on, the colour stays as it is;
    // with several, the one with the highest index wins.
    for (size_t i = 0; i < m_colorToggles.size(); ++i)
        if (m_colorToggles[i] && m_colorToggles[i]->GetValue())
            Password().SetFoodPasswordColor(CDFoodPassword::PasswordColor(i));
}

void VtUIWindowFoodPasswordKeypad::OnButton_ApplyAll() {
    Password().SetIsAllApply(m_allToggle && m_allToggle->GetValue());
}

// In a friend's home the keypad stays open until the server has accepted the password.
void VtUIWindowFoodPasswordKeypad::OnButton_Confirm() {
    if (IsIn(m_subState, eVtUISubState::Password_Keypad_Friend_Home)) return Password().RequestFriendEatFood();
    // The argument is false for the inventory mode and true otherwise, which here means edit mode.
    Password().RequestSetFoodPassword(!IsIn(m_subState, eVtUISubState::Password_Keypad_Inven_Info));
    CloseWindow();
}

// A press is ignored if the keypad is not shown.
void VtUIFoodPasswordKey::OnClick_Key() {
    if (VtUIWindowFoodPasswordKeypad* keypad = VtUIMode::WindowFoodPasswordKeypad().IfShown())
        keypad->OnButton_NumberKeypad(value);
}
