/*
 * Decides what one press of the back key does. Handlers register while they are enabled,
 * PollBackKey filters the presses and tries the possible targets in order, and AskToQuit comes
 * last. The time of the last accepted press is kept between calls and is forgotten when the
 * application is reset.
 */
#include "ui/common/VtUIBackButtonHandler.h"

#include "core/diagnostics/VtUtilCrash.h"
#include "core/Hooks.h"
#include "core/settings/Constants.h"
#include "core/state/VtGameReset.h"
#include "core/state/VtGameStatus.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Button.h"
#include "engine/ui/DragItem.h"
#include "engine/ui/Panel.h"
#include "generated/enums/Ref_FreeBundleString.h"
#include "ui/common/MessageBoxAnswers.h"
#include "ui/common/VtUIGlobalCommon.h"
#include "ui/common/VtUIMessageBox.h"
#include "ui/widgets/VtUITouchHider.h"

DESCRIBE_EMPTY(VtUIBackButtonHandler, Component)

static double pressedAt = -1;
// With -1, even a press at time 0 is accepted, since 0 - (-1) is more than 0.3.
static const VtGameReset reset(VtGameReset::Application, [] { pressedAt = -1; });

void VtUIBackButtonHandler::AddBackButtonHandler(VtUIBackButtonHandler& handler) {
    msBackButtonHandlerList.emplace_back(handler);
}
void VtUIBackButtonHandler::RemoveBackButtonHandler(const VtUIBackButtonHandler& handler) {
    // Also drops entries whose handlers no longer exist.
    std::erase_if(msBackButtonHandlerList,
                  [&](const Ref<VtUIBackButtonHandler>& held) { return !held || held == &handler; });
}

bool VtUIBackButtonHandler::IsValidHandler() const {
    return GetNode().IsActiveInScene() && Get<Button>() && GetAbove<Panel>();
}
int32_t VtUIBackButtonHandler::GetPanelDepth() const {
    return IsValidHandler() ? GetAbove<Panel>()->GetDepth() : INT32_MIN;
}

bool VtUIBackButtonHandler::ExecuteBackButtonHandler() {
    Ref<VtUIBackButtonHandler> top;
    // On equal depth the later registration wins: with depths 5, 8 and 8, the third handler is
    // pressed.
    for (const Ref<VtUIBackButtonHandler>& handler : msBackButtonHandlerList)
        if (handler && handler->IsValidHandler() && (!top || handler->GetPanelDepth() >= top->GetPanelDepth()))
            top = handler;
    if (!top) return false;
    const VtUIWindow* window = top->GetAbove<VtUIWindow>();
    if (!window || window->TakesClicks()) Touch::Tell(top->GetNode(), &TouchReceiver::OnClick);
    // True even if the window ignored the click, so that the key doesn't go on to the quit
    // question.
    return true;
}

void VtUIBackButtonHandler::PollBackKey() {
    constexpr double HastySeconds = 0.3;  // a double press must close only one window
    if (!Touch::WentDown(Key::Back) || VtGameStatus::Get() < eVtGameStatus::Login) return;
    // An ignored press doesn't restart the interval. With presses at 1.0, 1.2 and 1.4 seconds, the
    // second is dropped and the third counts.
    if (Clock::UnscaledTime() - pressedAt < HastySeconds) return;
    pressedAt = Clock::UnscaledTime();
    const bool wasDragging = !DragItem::GetDragged().empty();  // pressing Back during a drag doesn't ask to quit
    Touch::ClearTouches();
    // Must be read before HideAll, which would make the answer false.
    const bool wasHintOpen = VtUITouchHider::IsAnyShown();
    VtUITouchHider::HideAll();
    if (Constants::IsStartTutorial) return;
    VtUIGlobalCommon* common = VtUIGlobalCommon::Get();
    if (common && (common->ExecuteBackButton() || common->IsAnyGlobalInputLock())) return;
    // The order matters: an open hint or a drag doesn't keep a back button from being pressed, it
    // only prevents the quit question.
    if (BlockExecuteBackButtonHandler::IsBlocked() || ExecuteBackButtonHandler() || wasHintOpen || wasDragging) return;
    if (!VtUIWindow::IsBatchComing()) AskToQuit();
}

void VtUIBackButtonHandler::AskToQuit() {
    VtUIGlobalCommon* common = VtUIGlobalCommon::Get();
    if (!common) return;
    // If the question is already open, it is cancelled instead of being asked twice.
    if (VtUIMessageBox* question = common->GetMsgBox(Ref_FreeBundleString::Game_Quit_Ask)) {
        question->OnButtonCancel();
        return;
    }
    if (Hooks::showEndingPromotion()) return;
    common->MsgBox(Ref_FreeBundleString::Game_Quit_Ask, OnOkYes(VtUtil::ApplicationQuit));
}
