/*
 * Shows an upgrade's remaining time and the price of skipping it, and takes the payment.
 * SetUpgradeProgressInfo ties the balloon to an object and its next grade; FieldObject stays null
 * unless both exist, so a test of it covers nextItem too. Each frame then keeps the box in view
 * and refreshes the texts, until the time is up and the workbench is asked to check for the
 * finish. A click leads through a message box to Pay, which sends the request through the result
 * window. The touch listeners live from spawn to despawn.
 */
#include "game/craft/upgrade/VtUIUpgradeProgressFieldBalloon.h"

#include "core/time/VtTimeSystem.h"
#include "core/time/VtUtilTime.h"
#include "data/rules/CraftMath.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/asset/Messages.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/WidgetSpace.h"
#include "game/craft/upgrade/VtUIWindowItemUpgradeResult.h"
#include "game/craft/Workbench.h"
#include "game/field/balloons/VtUIPanelFieldBalloon.h"
#include "game/field/camera/VtInputManager.h"
#include "game/field/model/CDField.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/objects/VtFieldActionCtrl.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/player/Me.h"
#include "game/shop/VtUtilPrice.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Type_MessageBoxResult.h"
#include "ui/common/VtUIMessageBox.h"
#include "ui/widgets/ClickSound.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIUpgradeProgressFieldBalloon, VtUIFieldBalloon, FIELD(ProgressBar), FIELD(RemainTimeLabel),
         FIELD(ItemNameLabel), FIELD(PassPriceLabel), FIELD(PassPriceSprite), FIELD(Box))
HANDLERS(VtUIUpgradeProgressFieldBalloon, HANDLER(CloseBalllon))

using Self = VtUIUpgradeProgressFieldBalloon;

// Remembers where the template puts the box and how far it reaches, before KeepInView moves it for
// the first time.
void VtUIUpgradeProgressFieldBalloon::OnCreated() {
    VtUIFieldBalloon::OnCreated();
    if (!Box) return;
    boxPlace = Box->GetLocalPosition();
    boxBounds = WidgetSpace::BoundsBelow(*Box, &GetNode());
}

// StopListening removes these two listeners again; a listener added here must be removed there
// too.
void VtUIUpgradeProgressFieldBalloon::OnSpawned() {
    VtUIFieldBalloon::OnSpawned();
    Touch::OnAnyClick().AddOnce({this, &Self::OnClickEvent});
    VtInputManager::OnInputEvent.AddOnce({this, &Self::OnInputEvent});
}

// Without a field, an object or a next grade, FieldObject becomes null and the balloon does
// nothing in OnFrame and OnClick.
void VtUIUpgradeProgressFieldBalloon::SetUpgradeProgressInfo(int64_t clientKey) {
    const std::shared_ptr<CDField> field = MyField();
    const Workbench::Record object = field ? field->GetFieldObjectByClientKey(clientKey) : nullptr;
    nextItem = object ? Workbench::GetNextGrade(object->ItemData()) : nullptr;
    FieldObject = nextItem ? object : nullptr;
    if (!FieldObject) return;
    VtUtil::SetLabelText(ItemNameLabel.Get(), nextItem->GetName());
    VtUtil::SetSpriteName(PassPriceSprite.Get(), VtUtil::GetPriceIconName(nextItem->PassPriceType, true));
    // GetRemainSeconds is never negative, so -1 matches no time and forces ShowProgress to fill
    // the labels, even if the previous object had the same number of seconds left.
    shownSeconds = -1;
    ShowProgress();
}

void VtUIUpgradeProgressFieldBalloon::OnFrame() {
    if (!FieldObject) return;
    KeepInView();
    if (GetRemainSeconds() > 0) return ShowProgress();
    // The balloon doesn't end the upgrade itself when the time is up; the workbench's
    // VtFieldActionCtrl does the check, if there is one.
    if (VtFieldActionCtrl* spot = Workbench::GetSpot(Workbench::GetObject(FieldObject))) spot->CheckFinishUpgrade();
}

// Stops at 0 once the end time has passed, so neither the progress bar nor the price is computed
// from a negative time.
float VtUIUpgradeProgressFieldBalloon::GetRemainSeconds() const {
    return std::max(0.0f, std::chrono::duration<float>(FieldObject->UpgradeTime - VtTimeSystem::UtcNow()).count());
}

// Worked out from the remaining time at each call. OnClick therefore asks for the price of that
// moment, while the label is refreshed once per shown second.
int32_t VtUIUpgradeProgressFieldBalloon::GetPassPrice() const {
    return UpgradePassPrice(GetRemainSeconds(), nextItem->PassPriceValue, float(nextItem->GrowthTime));
}

void VtUIUpgradeProgressFieldBalloon::ShowProgress() {
    const float seconds = GetRemainSeconds();
    // Compares whole seconds, so the labels aren't rebuilt in every frame: 59.9 and 59.2 both
    // count as 59, and 58.9 brings the next refresh. The exchange also stores the new value that
    // the time label uses below.
    if (std::exchange(shownSeconds, int64_t(seconds)) == int64_t(seconds)) return;
    // With 50 of 200 seconds left the bar stands at 1 - 50 / 200 = 0.75. A growth time of 0 gives
    // a full bar instead of a division by zero.
    if (ProgressBar) ProgressBar->SetValue(nextItem->GrowthTime > 0 ? 1 - seconds / float(nextItem->GrowthTime) : 1);
    VtUtil::SetLabelText(RemainTimeLabel.Get(), VtUtil::GetLabelTime(shownSeconds));
    VtUtil::SetLabelText(PassPriceLabel.Get(), std::to_string(GetPassPrice()));
}

// Does nothing without a box, a panel above it or measured bounds.
void VtUIUpgradeProgressFieldBalloon::KeepInView() {
    const Panel* overlay = GetAbove<Panel>();
    if (!Box || !overlay || boxBounds.IsEmpty()) return;
    const Rect view = overlay->GetLocalRect();
    // boxBounds is relative to the tip. With the tip at x = 40 and a left bound of -100, the box
    // begins at -60; in a view that starts at 0 it has to move 60 to the right.
    const glm::vec2 tip(GetNode().GetLocalPosition()), corner = tip + glm::vec2(boxBounds.min);
    const glm::vec2 size(boxBounds.Size());
    // If the tip itself is out of view, the offset is zero and the box returns to its usual place,
    // so it doesn't cling to the edge for a workbench that can't be seen.
    const bool isSeen = view.Contains(tip);
    const glm::vec2 aside = isSeen ? WidgetSpace::OffsetInto(view, {corner.x, corner.y, size.x, size.y}) : glm::vec2(0);
    // The offset is added to the remembered place, not to the current position; otherwise the
    // shifts would add up from frame to frame.
    Box->SetLocalPosition(boxPlace + glm::vec3(aside, 0));
}

// Ignored in edit mode. The balance is checked before the question is asked, so the message box
// appears only if that check passes.
void VtUIUpgradeProgressFieldBalloon::OnClick() {
    const CDUser* me = CDUser::Mine();
    if (!FieldObject || !me || !ObjectManager::instance || ObjectManager::instance->isEditMode) return;
    const Ref_PriceType currency = nextItem->PassPriceType;
    const int32_t price = GetPassPrice();
    if (!VtUtil::CheckBalance(currency, price)) return;
    Touch::ClearTouches();
    // The reference is cleared before Pay, since Pay may despawn this balloon, and StopListening
    // would then close a message box that is already being answered.
    const auto onAnswer = [this](VtUIMessageBox*, Type_MessageBoxResult answer) {
        MsgBox_CasyPayAsk = nullptr;
        if (answer == Type_MessageBoxResult::OkYes) Pay();
    };
    MsgBox_CasyPayAsk =
        VtString::MsgBox(Ref_MessageBox::Cash_Pay_Ask, {this, onAnswer}, price, VtUtil::GetPriceName(currency));
}

void VtUIUpgradeProgressFieldBalloon::Pay() {
    ClickSound::SayPaid();
    // A copy, because the change of balloons below can despawn this one, and OnDespawned resets
    // FieldObject. After that call only locals are used.
    const Workbench::Record record = FieldObject;
    if (VtUIPanelFieldBalloon::instance)
        VtUIPanelFieldBalloon::instance->SettingUpgradeProgressBalloon(record, true, false);
    VtPlacementObject* object = Workbench::GetObject(record);
    const VtFieldActionCtrl* spot = Workbench::GetSpot(object);
    if (VtUIWindowItemUpgradeResult* window = spot ? VtUIMode::WindowItemUpgradeResult().Get() : nullptr)
        window->Request_ItemUpgradeResult(object, spot->CraftingType, true);
}

// Closes the balloon if the player clicks another UI element. The balloon stays open while a message box asks whether
// to pay. OnInputEvent handles touches of the field.
void VtUIUpgradeProgressFieldBalloon::OnClickEvent(Node& clicked) {
    if (!MsgBox_CasyPayAsk && &clicked != Touch::GetFallThrough() && clicked.GetAbove<Self>() != this) CloseBalllon();
}

// A touch of the ground or a drag closes the balloon at once; kinds other than these and a touched
// object are ignored.
void VtUIUpgradeProgressFieldBalloon::OnInputEvent(eVtInputEvent kind, VtFieldDepthChecker* target) {
    if (kind == eVtInputEvent::OnDown_Ground || kind == eVtInputEvent::OnDragMove) return CloseBalllon();
    if (kind != eVtInputEvent::OnDown_FieldDepthChecker) return;
    // If the touched object is being upgraded, the balloon stays open until VtFieldActionCtrl closes or replaces it.
    const auto* object = dynamic_cast<VtPlacementObject*>(target);
    // A target that isn't a placement object closes the balloon. An object without data leaves it
    // open.
    if (!object || (object->contextData && object->contextData->UpgradeState() != eFieldObjectState::UpgradeProgress))
        CloseBalllon();
}

// Closes the progress balloons, then has the workbenches' balloons built anew, so that a workbench
// isn't left without one.
void VtUIUpgradeProgressFieldBalloon::CloseBalllon() {
    if (VtUIPanelFieldBalloon::instance)
        VtUIPanelFieldBalloon::instance->CloseBalloonAll(Ref_BalloonIconType::UPGRADEPROGRESS);
    Workbench::RebuildBalloons();
}

// The balloon can be spawned again for another object, so nothing of the old one may stay active:
// no listener, no open question, no FieldObject for OnFrame.
void VtUIUpgradeProgressFieldBalloon::OnDespawned() {
    VtUIFieldBalloon::OnDespawned();
    StopListening();
    FieldObject.reset();
}

void VtUIUpgradeProgressFieldBalloon::StopListening() {
    Touch::OnAnyClick().Remove({this, &Self::OnClickEvent});
    VtInputManager::OnInputEvent.Remove({this, &Self::OnInputEvent});
    // The member is emptied before the box is closed, so a call that comes back here while it
    // closes finds no question.
    if (const Ref<VtUIMessageBox> question = std::exchange(MsgBox_CasyPayAsk, nullptr)) question->CloseMsgBox();
}
