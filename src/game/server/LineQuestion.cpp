/*
 * Update adds up the frame time while the connection is awaited and the player can't act. A frame
 * in which either no longer holds sets the sum back to 0. At the limit, it opens a box whose
 * answer goes to OnAnswer, which may go on to the question about quitting. Both boxes stay only as
 * long as the connection is awaited.
 */
#include "game/server/LineQuestion.h"

#include "core/diagnostics/VtUtilCrash.h"
#include "core/scene/VtUtilTemplate.h"
#include "core/state/VtGameReset.h"
#include "data/text/VtString.h"
#include "engine/scene/Clock.h"
#include "generated/enums/Ref_CmdResult.h"
#include "generated/enums/Ref_FreeBundleString.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Type_MessageBoxResult.h"
#include "net/VtGameServer.h"
#include "ui/common/MessageBoxAnswers.h"
#include "ui/common/VtUIGlobalCommon.h"
#include "ui/common/VtUIMessageBox.h"

namespace {

constexpr float patience = 10;  // in seconds

float waited = 0;
const VtGameReset reset(VtGameReset::Application, [] { waited = 0; });

// Whether a lock or a loading screen keeps the player from playing. Always false while the game asks whether to quit,
// so that no second question appears over that one.
bool IsPlayerWaiting() {
    VtUIGlobalCommon* common = VtUIGlobalCommon::Get();
    return common && !common->IsHaveMsgBox(Ref_FreeBundleString::Game_Quit_Ask) &&
           (common->IsAnyGlobalInputLock() || common->IsLoadingMode());
}

void KeepWithoutLine(VtUIMessageBox* box) {
    if (box) box->KeepWhile(VtGameServer::IsWaitingForLine);
}

void OnAnswer(VtUIMessageBox*, Type_MessageBoxResult answer) {
    // Any answer but OK leads to the second question, where OK quits the game.
    if (answer != Type_MessageBoxResult::OkYes)
        KeepWithoutLine(VtString::MsgBox(Ref_FreeBundleString::Game_Quit_Ask, OnOkYes(VtUtil::ApplicationQuit)));
}

}  // namespace

void LineQuestion::Update() {
    // The wait must be unbroken: after 9 seconds, one frame without a lock starts the count at 0
    // again.
    waited = VtGameServer::IsWaitingForLine() && IsPlayerWaiting() ? waited + Clock::UnscaledFrameTime() : 0;
    if (waited < patience) return;
    // Without this, a new box would be requested in each further frame.
    waited = 0;
    const int32_t code = int32_t(Ref_CmdResult::NIMBO_NETWORKFAILURE);
    KeepWithoutLine(VtUtil::CanUseBundles()
                        ? VtString::MsgBox(Ref_MessageBox::Network_Unstable_Retry, OnAnswer, code)
                        : VtString::MsgBox(Ref_FreeBundleString::Nimbo_Error_Network, OnAnswer, code));
}
