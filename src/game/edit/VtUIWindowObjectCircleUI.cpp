/*
 * Places the ring of edit buttons on the held object and keeps its position and its Sell and Keep
 * buttons up to date while the object is held. ShowCircleUI sets isShow, which lets OnUpdateUI
 * work; HideCircleUI clears it, and OnHideAfter reports through isOnHideAfter that the window has
 * really gone. The held object is never stored here: the methods ask HeldObject() again, so they
 * have to expect null. During a tutorial, the code that decides which buttons work is skipped,
 * because the tutorial controls them.
 */
#include "game/edit/VtUIWindowObjectCircleUI.h"

#include "core/diagnostics/VtDebug.h"
#include "core/settings/Constants.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "game/edit/EditRing.h"
#include "game/edit/VtUIWindowRoomBottomEdit.h"
#include "game/farm/CDFarm.h"
#include "game/field/balloons/VtUIPanelFieldBalloon.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/objects/HeldObject.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/social/food/CDFoodPassword.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Ref_BalloonIconType.h"
#include "generated/enums/Ref_UIString.h"
#include "ui/common/VtUIDisabledReason.h"
#include "ui/layout/VtUILayoutScrollView.h"
#include "ui/widgets/VtUIChildWidgetAlign.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowObjectCircleUI, VtUIWindow, FIELD(DragArea_BG), FIELD(FlipButton), FIELD(SellButton),
         FIELD(KeepButton), FIELD(CancelButton), FIELD(InfoButton), FIELD(ComfirmButton), FIELD(FoodPasswordButton),
         FIELD(UnlockLabel), FIELD(LockNumbersLabel), FIELD(GroupLockPasswordWidget), FIELD(GroupPasswordNumberLabel),
         FIELD(GroupPasswordNPCSprite), FIELD(LockIconSprite), FIELD(PasswordAlign))

void VtUIWindowObjectCircleUI::ShowCircleUI() {
    // Without a held object nothing is shown, and both flags keep their values.
    VtPlacementObject* held = HeldObject();
    if (!held) return;
    isShow = true;
    isOnHideAfter = false;
    UpdateFoodPasswordState();
    ShowWindow();
    Follow();

    // Disables all buttons during a tutorial. The tutorial then enables the button that the player must tap.
    for (const Ref<Button>& button : {FlipButton, SellButton, KeepButton, CancelButton, InfoButton, ComfirmButton})
        VtUtil::SetEnable(button.Get(), !Constants::IsStartTutorial);
    // Has to come after UpdateFoodPasswordState, which may have just shown the password button.
    // The return also keeps EnableSellAndKeep from enabling buttons behind the tutorial's back;
    // OnUpdateUI checks the tutorial for the same reason.
    if (Constants::IsStartTutorial) return VtUtil::SetActive(FoodPasswordButton.Get(), false);

    // Furniture that hangs on a wall can't be flipped.
    VtUtil::SetEnable(FlipButton.Get(), held->ObjectKind != eVtFieldObjectKind::Furniture_Wall);
    EnableSellAndKeep(*held);
    // Sell is hidden, not just disabled, on fields without the deco penalty.
    VtUtil::SetActive(SellButton.Get(), ObjectManager::instance->UseDecoPenalty());
    if (VtUIMode::WindowZoneEdit().IsShown() && VtUIPanelFieldBalloon::instance)
        VtUIPanelFieldBalloon::instance->RemoveBalloon(Ref_BalloonIconType::EDITMODE_ZONE);
}

// Does nothing if the layout has no such button or if the button has no VtUIDisabledReason.
static void SetReason(const Button* button, Ref_UIString reason) {
    if (VtUIDisabledReason* answer = button ? button->Get<VtUIDisabledReason>() : nullptr) answer->stringID = reason;
}

// Disables Sell or Keep if the object can't be sold or put away. A tap on the disabled button then shows the reason.
void VtUIWindowObjectCircleUI::EnableSellAndKeep(VtPlacementObject& held) {
    const CDFieldObject* record = held.contextData.get();
    // A missing record counts as not owned, which disables both buttons. The && below also keeps
    // IsSell and IsKeep from being called on null.
    const bool isOwned = record && !record->IsInvented;
    VtUtil::SetEnable(SellButton.Get(), isOwned && record->IsSell());
    VtUtil::SetEnable(KeepButton.Get(), isOwned && record->IsKeep());

    const CDFarm* crop = held.CurrentFarm();
    // A growing crop gets the "ripe" reason as well if its item can normally be stored but its
    // record refuses it at the moment.
    const bool staysForItsCrop = crop && crop->IsGrowing() && record->ItemData()->IsStore && !record->IsKeep();
    const bool isRipe = staysForItsCrop || (crop && crop->CurrentStatus() >= CDFarm::eStatus::Complete);
    const bool isEatenFrom = record && record->IsEatenFrom();
    const auto reason = [&](Ref_UIString otherwise) {
        // Ripe wins over eaten: a ripe crop that is also partly eaten shows Dsc_Why_Ripe. The
        // button's own reason is used only if neither applies.
        return isRipe ? Ref_UIString::Dsc_Why_Ripe : isEatenFrom ? Ref_UIString::Dsc_Why_Eaten : otherwise;
    };
    SetReason(SellButton.Get(), reason(Ref_UIString::Dsc_Why_Unsellable));
    SetReason(KeepButton.Get(), reason(Ref_UIString::Dsc_Why_Unstorable));
}

void VtUIWindowObjectCircleUI::OnUpdateUI() {
    VtUIWindow::OnUpdateUI();
    // Updates may still arrive when the ring is hidden or the edit has ended; they must not touch
    // the held object then.
    if (!isShow || !ObjectManager::instance || !ObjectManager::instance->isEditMode) return;
    VtPlacementObject* held = HeldObject();
    if (!held) {
        // Clears isShow, so the next update stops at the check above and the error is reported
        // once instead of on every update.
        HideCircleUI();
        return VtDebug::Crash_Critical_Exception("VtUIWindowObjectCircle.OnUpdateUI [ attachObject is null. ]");
    }
    Follow();
    // Repeated here because the answer can change while the object is held, for example when its
    // crop ripens.
    if (!Constants::IsStartTutorial) EnableSellAndKeep(*held);
}

// Moves the ring of buttons to the object, but keeps it inside the screen and above the item list.
void VtUIWindowObjectCircleUI::Follow() {
    if (!DragArea_BG) return;
    // The order matters: first the object's position, then the limits of the screen, and last the
    // lift above the list, so that the list has the final say.
    ObjectManager::instance->MoveCircleUI(*DragArea_BG);
    SetRestrictInCamera(*DragArea_BG, false);

    const VtUIWindowRoomBottomEdit* edit = VtUIMode::WindowRoomBottomEdit().IfShown();
    const Node* list = edit ? edit->BottomInven.Get() : nullptr;
    if (!list || !list->IsActiveInScene()) return;
    LiftAbovePanel(*DragArea_BG, *list, VtUIWindowRoomBottomEdit::ListTop);
}

// Shows the password button for a dish that still has food left, and redraws its lock, colour and
// password from the dish's record. Call it again whenever the held object or its password changes.
void VtUIWindowObjectCircleUI::UpdateFoodPasswordState() {
    const VtPlacementObject* held = HeldObject();
    CDFieldObject* dish = held ? held->contextData.get() : nullptr;
    const Row<DBC_ItemData> item = dish ? dish->ItemData() : nullptr;
    const bool isFood = item && item->Eatable && dish->RemainCount > 0;
    VtUtil::SetActive(FoodPasswordButton.Get(), isFood);
    if (!isFood) return;

    const VtUIWindowRoomBottomEdit* edit = VtUIMode::WindowRoomBottomEdit();
    // Has to run before the dish is read below, so that a dish placed in a series already shows
    // the password it has just received.
    if (edit && edit->IsSettingSameFieldObject) CDFoodPassword::Get()->ApplyLastPassword(*dish);
    using Colour = CDFoodPassword::PasswordColor;
    // Colour::Max stands for "no password" when the icon is chosen.
    const Colour colour = dish->IsHavePassword ? Colour(dish->FoodPasswordColor) : Colour::Max;
    VtUtil::SetSpriteName(LockIconSprite.Get(), CDFoodPassword::FoodLockColorIconPath(colour));
    VtUtil::SetActive(UnlockLabel.Get(), !dish->IsHavePassword);
    // An empty list makes ShowPassword hide both forms of the password.
    ShowPassword(dish->IsHavePassword ? dish->FoodPassword : List<int32_t>());
    // Comes last, since the labels' visibility and text have changed by now.
    if (PasswordAlign) PasswordAlign->ReAlign();
}

// Chooses between two forms. Entries 4, 0, 7 without a badge give the single text "407". One badge
// is enough to switch the whole password to the row of places, where each place shows either its
// digit or its badge.
void VtUIWindowObjectCircleUI::ShowPassword(const List<int32_t>& entries) {
    const bool hasBadges = std::ranges::any_of(entries, CDFoodPassword::IsNPC);
    VtUtil::SetActive(GroupLockPasswordWidget.Get(), hasBadges);
    VtUtil::SetActive(LockNumbersLabel.Get(), !hasBadges && !entries.empty());
    std::string digits;
    for (int64_t place = 0; const int32_t entry : entries) {
        const bool isBadge = CDFoodPassword::IsNPC(entry);
        digits += std::to_string(entry);
        // Label and sprite with the same index share a place, so exactly one of them is active. An
        // entry for which the layout has no widget is skipped.
        if (const Ref<Label>* digit = GroupPasswordNumberLabel.At(place)) {
            VtUtil::SetActive(digit->Get(), !isBadge);
            VtUtil::SetLabelText(digit->Get(), std::to_string(entry));
        }
        if (const Ref<Sprite>* badge = GroupPasswordNPCSprite.At(place)) {
            VtUtil::SetActive(badge->Get(), isBadge);
            if (isBadge) VtUtil::SetSpriteName(badge->Get(), CDFoodPassword::NPCIconPath(entry));
        }
        ++place;
    }
    // With badges this text also contains their numbers, but the label is hidden then.
    VtUtil::SetLabelText(LockNumbersLabel.Get(), digits);
}

void VtUIWindowObjectCircleUI::HideCircleUI() {
    isShow = false;
    const VtUIWindowRoomBottomEdit* edit = VtUIMode::WindowRoomBottomEdit().IfShown();
    // Lets the item list scroll again, in case a drag had stopped it.
    if (edit && edit->ItemLayoutScrollView) edit->ItemLayoutScrollView->SetStopDrag = false;
    CloseWindow();
}

// isShow turns false as soon as hiding is requested, isOnHideAfter turns true only when it is
// done.
void VtUIWindowObjectCircleUI::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    isOnHideAfter = true;
}
