/*
 * Confirms payments for a crop's progress window and closes that window on touches elsewhere.
 * AskToFinish either runs the callback at once or keeps its question in MsgBox_CasyPayAsk until
 * the player answers or CloseQuestion shuts it. ListenToTouches connects one handler for interface
 * clicks and one for field input; both do nothing during the starting tutorial.
 */
#include "game/farm/FarmProgressParts.h"

#include "core/settings/Constants.h"
#include "data/text/VtString.h"
#include "game/farm/CDFarm.h"
#include "game/field/camera/VtInputManager.h"
#include "game/shop/VtUtilPrice.h"
#include "generated/data/DBC_FarmData.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Type_MessageBoxResult.h"
#include "ui/common/VtUIMessageBox.h"
#include "ui/widgets/ClickSound.h"
#include "ui/window/VtUIMode.h"

void FarmProgressParts::AskToFinish(CDFarm* farm, Callback<> finish) {
    const Row<DBC_FarmData> crop = farm ? farm->FarmData() : nullptr;
    // Without a farm or its data row there is no price to ask about, so `finish` also runs at once
    // then.
    if (!crop || farm->CurrentPassValue() < 1) return finish();
    const auto receive = [this, finish](VtUIMessageBox*, Type_MessageBoxResult answer) {
        // Forgets the answered box before `finish` runs, so that a CloseQuestion called from there
        // has nothing to close.
        MsgBox_CasyPayAsk = nullptr;
        if (answer != Type_MessageBoxResult::OkYes) return;
        ClickSound::SayPaid();
        finish();
    };
    if (VtUIMessageBox* box = VtString::MsgBox(Ref_MessageBox::Cash_Pay_Ask, {&window, receive},
                                               farm->CurrentPassValue(), VtUtil::GetPriceName(crop->PassPriceType)))
        MsgBox_CasyPayAsk = box;
}

void FarmProgressParts::CloseQuestion() {
    if (const Ref<VtUIMessageBox> box = std::exchange(MsgBox_CasyPayAsk, nullptr)) box->CloseMsgBox();
}

void FarmProgressParts::ListenToTouches(bool listens) {
    const Callback<Node&> onClick{this, &FarmProgressParts::OnClickUI};
    const Callback<eVtInputEvent, VtFieldDepthChecker*> onInput{this, &FarmProgressParts::OnInputEvent};
    // Removing first keeps repeated calls with true from registering the handlers twice.
    Touch::OnAnyClick().Remove(onClick);
    VtInputManager::OnInputEvent.Remove(onInput);
    if (!listens) return;
    Touch::OnAnyClick().Add(onClick);
    VtInputManager::OnInputEvent.Add(onInput);
}

// Closes the window when the player clicks on another part of the interface. Ignores clicks on the field, because the
// tap that opens the window ends with such a click. OnInputEvent closes the window when a touch of the field begins.
void FarmProgressParts::OnClickUI(Node& target) {
    if (Constants::IsStartTutorial || &target == Touch::GetFallThrough() || target.IsBelow(window.GetNode())) return;
    // The payment question isn't below the window's node, so without this check answering it would
    // close the window.
    if (target.GetAbove<VtUIMessageBox>() || (staysBesidePotions && VtUIMode::WindowAmpouleBottomList().IsShown()))
        return;
    window.CloseWindow();
}

void FarmProgressParts::OnInputEvent(eVtInputEvent event, VtFieldDepthChecker*) {
    using enum eVtInputEvent;
    if (Constants::IsStartTutorial) return;
    if (event == OnDown_Ground || event == OnDown_FieldDepthChecker || event == OnDragMove) window.CloseWindow();
}
