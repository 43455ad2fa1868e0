/*
 * Turns taps on the edit mode's buttons into actions on the held object, the skins and the edit
 * window. OnClick rejects taps that come at a wrong time, takes over the key of the focused object
 * and calls Act, which chooses the action by buttonType. Confirm hands the held object's new place
 * to the window and may go on with another object of the same item, while OnCancelByType drops the
 * pending change and shows the list again. Selling or putting away the playing music box needs the
 * player's consent first.
 */
#include "game/edit/VtUIRoomEditHandler.h"

#include "core/settings/Constants.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/Touch.h"
#include "game/edit/CDEditMode.h"
#include "game/edit/EditAreaCtrl.h"
#include "game/edit/skins/VtFieldSkinManager.h"
#include "game/edit/VtUIWindowRoomBottomEdit.h"
#include "game/edit/zones/VtUIWindowZoneEdit.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/objects/HeldObject.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/hud/VtUIWindowViewmode.h"
#include "game/player/CDProfile.h"
#include "game/quest/board/CDRequest.h"
#include "game/social/food/CDFoodPassword.h"
#include "game/social/food/VtUIWindowFoodPasswordKeypad.h"
#include "game/sound/CDMusicBox.h"
#include "game/tutorial/VtTutorialManager.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Type_ItemPlaceSkinType.h"
#include "ui/common/MessageBoxAnswers.h"
#include "ui/widgets/VtTutorialState.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIGlobalWindowMgr.h"
#include "ui/window/VtUIMode.h"

ENUM_VALUES(RoomEditButtonType, {"Confirm", 0}, {"Cancel", 1}, {"ItemInfo", 2}, {"Sell", 3}, {"Keep", 4},
            {"RollBack", 5}, {"EditComplete", 6}, {"Flip", 7}, {"EDITSKIN", 8}, {"FLOORSKIN", 9}, {"WALLSKIN", 10},
            {"BACKGROUNDSKIN", 11}, {"Confirm_CircleUI", 12}, {"FoodPassword", 13})
DESCRIBE(VtUIRoomEditHandler, Component, FIELD(buttonType))
HANDLERS(VtUIRoomEditHandler, HANDLER(OnClick))
DESCRIBE(VtUIRoomViewModeHandler, Component, FIELD(buttonType))
HANDLERS(VtUIRoomViewModeHandler, HANDLER(OnClick))

namespace {

std::shared_ptr<CDFieldObject> HeldRecord() {
    const VtPlacementObject* held = HeldObject();
    return held ? held->contextData : nullptr;
}

// Without an edit area, nothing can be checked, so no place counts as possible.
bool IsPlacePossible() { return EditAreaCtrl::instance && !EditAreaCtrl::instance->isItemOnImpossible; }

void HideSkinSlots() {
    if (VtFieldSkinManager::instance) VtFieldSkinManager::instance->HideAllSlots();
}

void ApplyViewModeAgain() {
    if (VtUIWindowViewmode* window = VtUIWindowViewmode::Get()) window->SetViewMode();
}

void Complete(VtUIWindowRoomBottomEdit& window) {
    // If the check of the bag fails, the edit stays open and IsSettingSameFieldObject keeps its
    // value.
    if (!window.CheckBag()) return;
    window.IsSettingSameFieldObject = false;
    window.OnEdit_Complete();
}

void ConfirmFromCircle(VtUIWindowRoomBottomEdit& window) {
    if (!IsPlacePossible()) return;
    // Has to happen before Confirm, which lets go of this object and may put the next one into the
    // player's hand. A dish that already has a password keeps it.
    if (const auto dish = HeldRecord(); dish && window.IsSettingSameFieldObject && !dish->IsHavePassword)
        CDFoodPassword::Get()->ApplyLastPassword(*dish);
    VtUIRoomEditHandler::Confirm();
    // An object can still be held here: the same one, if SaveEditPosition refused its place, or
    // the next one of the same item. The window returns only when nothing is held.
    if (!HeldObject()) window.SetSubState(eVtUISubState::Window_Show);
}

void TogglePassword() {
    const std::shared_ptr<CDFieldObject> dish = HeldRecord();
    if (!dish) return;
    if (dish->IsHavePassword) return CDFoodPassword::Get()->RequestReleaseFoodPasswordFromEditMode(dish);
    if (VtUIWindowFoodPasswordKeypad* keypad = VtUIMode::WindowFoodPasswordKeypad())
        keypad->ShowPasswordKeypadEditMode(dish);
}

}  // namespace

// During a tutorial, disables the button, whatever its type is. At other times, enables it if its type is EDITSKIN or
// Cancel. The edit windows enable and disable buttons of the other types.
void VtUIRoomEditHandler::OnEnabled() {
    const bool isAlwaysOpen = buttonType == RoomEditButtonType::EDITSKIN || buttonType == RoomEditButtonType::Cancel;
    if (Constants::IsStartTutorial || isAlwaysOpen)
        VtUtil::SetEnable(GetNode().Get<Button>(), !Constants::IsStartTutorial);
}

void VtUIRoomEditHandler::OnClick() {
    if (Touch::GetAll().size() > 1 || !IsClickPossible()) return;  // another finger is down, too
    VtUIWindowRoomBottomEdit* window = VtUIMode::WindowRoomBottomEdit();
    // Ignores taps while the window slides in, because the edit begins only afterwards.
    if (!window || (window->CurUIState() == VtUIWindow::UIState::ShowAction && !CDEditMode::Get()->IsEditMode()))
        return;
    // Without a held object, the key keeps its earlier value, and TargetKey uses that value.
    if (HeldObject()) FieldObject_ClientKey = window->FocusedFieldObjectClientKey;
    Act(*window);
    if (!Constants::IsStartTutorial) return;
    // The target counts for one tap. While IsStopClick is set, the next tap on a named button is
    // accepted only after the tutorial has named a new target.
    Constants::TUTO_Target_ButtonName = "";
    VtTutorialState::Click_Target_Button_Name = "";
}

bool VtUIRoomEditHandler::IsClickPossible() const {
    if (!ObjectManager::instance || !ObjectManager::instance->UseRoomEditMode()) return false;
    VtTutorialManager* tutorial = VtTutorialManager::Running();
    if (!tutorial) return true;
    if (VtTutorialState::OnCameraMoving) return false;
    // Called before the target is compared, so the tutorial also learns of taps that are then
    // rejected.
    tutorial->CheckTutorial_ButtonClick(GetNode().name);
    return !VtTutorialState::IsStopClick || GetNode().name == Constants::TUTO_Target_ButtonName;
}

void VtUIRoomEditHandler::Act(VtUIWindowRoomBottomEdit& window) {
    switch (buttonType) {
        case RoomEditButtonType::Confirm:
            // Skins don't depend on the edit area's check of the place. For an object, Confirm
            // checks the place once more when it saves the position.
            if (VtFieldSkinManager::IsEditing() || IsPlacePossible()) Confirm();
            return;
        case RoomEditButtonType::Confirm_CircleUI:
            return ConfirmFromCircle(window);
        case RoomEditButtonType::Cancel:
            window.IsSettingSameFieldObject = false;
            return OnCancelByType();
        case RoomEditButtonType::ItemInfo:
            return window.ShowItemInfo(TargetKey());
        case RoomEditButtonType::Sell:
            return AskAboutMusic(&VtUIRoomEditHandler::CallPopupSell);
        case RoomEditButtonType::Keep:
            return AskAboutMusic(&VtUIRoomEditHandler::Keep);
        case RoomEditButtonType::RollBack:
            window.IsSettingSameFieldObject = false;
            return window.CallPopup_RollBack();
        case RoomEditButtonType::EditComplete:
            return Complete(window);
        case RoomEditButtonType::Flip:
            ObjectManager::instance->FlipAttatchObject();
            if (VtPlacementObject* held = HeldObject()) CDRequest::Get()->CheckChangeAnimObject(held);
            return;
        case RoomEditButtonType::EDITSKIN:
            // The player must first confirm or cancel a held object, because skin editing replaces
            // the window's state and list.
            if (!HeldObject()) SetEditSkinMode();
            return;
        case RoomEditButtonType::FoodPassword:
            return TogglePassword();
        // Taps on these types have no effect here.
        case RoomEditButtonType::FLOORSKIN:
        case RoomEditButtonType::WALLSKIN:
        case RoomEditButtonType::BACKGROUNDSKIN:
            return;
    }
}

// Finishes the skin edit if there is one, or else places the held object. With neither, it still
// ends the drag and refreshes the window. It leaves early only if a needed window or manager is
// missing, or if the object can't stay where it is. In the last case, the object remains held and
// tempObjectClientKey is kept.
void VtUIRoomEditHandler::Confirm() {
    ObjectManager* objects = ObjectManager::instance.Get();
    VtUIWindowRoomBottomEdit* window = VtUIMode::WindowRoomBottomEdit();
    if (!objects || !window) return;
    int32_t placedItemId = 0;
    bool isListCurrent = false;
    if (VtFieldSkinManager::IsEditing()) {
        window->SetSubState(eVtUISubState::Window_Show);
        ApplyViewModeAgain();
    } else if (const std::shared_ptr<CDFieldObject> record = HeldRecord()) {
        // The object may have moved since the edit area last checked it.
        if (!objects->SaveEditPosition(false)) return;
        placedItemId = record->Item_ID();
        // Compared here because the last line of this function may reset tempObjectClientKey to 0.
        const bool isNew = record->FieldObject_ClientKey == objects->tempObjectClientKey;
        // Read before the move is passed on, so that the two values can be compared. If a move
        // leaves 120 points at 120, isListCurrent becomes true and InitEditPanels is enough. If
        // they change to 135, or if the object is new, UpdateInventoryUI fills the list again.
        const int32_t points = CDEditMode::Get()->EditProfile->DisplayDecoPoint();
        window->OnEdit_FieldObjectMove(record->FieldObject_ClientKey, record);
        // After a move that hasn't changed the decoration points, the list needn't be filled again.
        isListCurrent = !isNew && points == CDEditMode::Get()->EditProfile->DisplayDecoPoint();
        objects->ClearAttatchObject();
    }
    window->EndItemDrag();
    if (VtUIWindowZoneEdit* zones = VtUIMode::WindowZoneEdit().IfShown()) {
        zones->ResetBallonOnHideCircleUI(true);
    } else {
        HideSkinSlots();
        isListCurrent ? window->InitEditPanels() : window->UpdateInventoryUI(true);
    }
    // placedItemId is 0 if no object was placed, and then the window isn't asked for another one.
    // If the window does continue with the same item, the key must stay, because the next Confirm
    // uses it to recognize a new object.
    if (placedItemId == 0 || !window->OnEdit_InvenToSameFieldObject(placedItemId)) objects->tempObjectClientKey = 0;
}

void VtUIRoomEditHandler::OnCancelByType() {
    VtUIWindowRoomBottomEdit* window = VtUIMode::WindowRoomBottomEdit();
    if (!window) return;
    // This part runs before HideSkinSlots, while the slots of the skin edit are still there.
    // IsEditing must be true only if the manager exists, because the manager is used here without
    // a check.
    if (VtFieldSkinManager::IsEditing()) {
        window->ShowNoticeBar(false);
        VtFieldSkinManager::instance->CancelSkinEdit();
        window->FocusedItemClientKey = 0;
    }
    if (ObjectManager::instance) ObjectManager::instance->EditCancel();
    HideSkinSlots();
    ApplyViewModeAgain();
    window->ShowListAgain(false);
}

void VtUIRoomEditHandler::SetEditSkinMode() {
    VtUIWindowRoomBottomEdit* window = VtUIMode::WindowRoomBottomEdit();
    if (!window || !VtFieldSkinManager::instance) return;
    // Shows the slots first, because the confirm button checks for them when it appears.
    VtFieldSkinManager::instance->CheckZoneCountAndShowSlots();
    window->ShowNoticeBar(true);
    window->SetSubState(eVtUISubState::SkinEdit);
    window->UpdateInventoryUIOnlySkinItem(false, Type_ItemPlaceSkinType::Max, true);
}

void VtUIRoomEditHandler::EditModeCancel(const _OnAfterCancelEditFunc& onAfterCancelEditFunc) {
    // Comes before LeaveEdit, because the held object and the pending skin have to be dropped
    // while the edit is still open.
    OnCancelByType();
    {
        // Without the batch, the end of ZoneEdit would reopen the edit window and begin a new edit.
        VtUIBatch batch("EditModeCancel", {}, true);
        VtUIMode::End(eVtUIMode::ZoneEdit, VtUIMode::useWindowTask);
        if (VtUIWindowRoomBottomEdit* window = VtUIMode::WindowRoomBottomEdit()) window->LeaveEdit(false);
        // Filled in only now, because the current mode can be a different one before ZoneEdit has
        // ended. The batch closes at the next brace, so the callback runs after it.
        batch.args = {VtUIMode::Current(), eVtUIMode::RoomEdit};
    }
    onAfterCancelEditFunc();
}

// A key that OnClick has stored comes first, and 0 means that there is none. With a stored 17, the
// result is 17 even if object 42 is held. With a stored 0, it is 42, or 0 if nothing is held.
int64_t VtUIRoomEditHandler::TargetKey() const {
    const std::shared_ptr<CDFieldObject> held = HeldRecord();
    return FieldObject_ClientKey == 0 && held ? held->FieldObject_ClientKey : FieldObject_ClientKey;
}

bool VtUIRoomEditHandler::IsActiveMusicBoxEdit() const {
    const CDMusicBox& music = *CDMusicBox::Get();
    // The test for 0 keeps a missing target from matching a music box key that is 0 as well.
    return !music.IsBGMOff() && TargetKey() != 0 && music.GetCurrentMusicboxClientKey() == TargetKey();
}

// Runs the action at once unless it concerns the playing music box. Otherwise it asks first, and
// the music stops only after the player agrees. The action works out its target when it runs, so
// after the answer, not when the button is tapped.
void VtUIRoomEditHandler::AskAboutMusic(void (VtUIRoomEditHandler::*action)()) {
    if (!IsActiveMusicBoxEdit()) return (this->*action)();
    const auto goOn = [this, action] {
        CDMusicBox::Get()->MyBGMOffInEditmode();
        (this->*action)();
    };
    VtString::MsgBox(Ref_MessageBox::EditeMode_MusicBox_ASK, OnOkYes(this, goOn));
}

void VtUIRoomEditHandler::CallPopupSell() {
    if (VtUIWindowRoomBottomEdit* window = VtUIMode::WindowRoomBottomEdit()) window->Call_Room_Popup_Sell(TargetKey());
}

void VtUIRoomEditHandler::Keep() {
    if (VtUIWindowRoomBottomEdit* window = VtUIMode::WindowRoomBottomEdit()) window->IsSettingSameFieldObject = false;
    // ItemKeep gets no key, so unlike a sale, this doesn't pass on TargetKey.
    if (ObjectManager::instance) ObjectManager::instance->ItemKeep();
}

void VtUIRoomViewModeHandler::OnClick() {
    // The view mode can't be changed during a tutorial.
    if (!Constants::IsStartTutorial && ObjectManager::instance) ObjectManager::instance->SetViewMode(buttonType);
}
