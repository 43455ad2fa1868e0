/*
 * Brings the client back to a usable screen after a spoiled request and checks that requests still
 * work. GoHome calls ReadNotices before each of its steps, and ReadNotices calls WaitForInput
 * before it looks at a box, so decisions are made on a settled screen. The loops are bounded by
 * PatientSeconds or MostSteps, and running out of either ends in a ScriptFailure. SendRequest is
 * independent of them and judges the connection by the answer to one small request.
 */
#include "spoil/Recovery.h"

#include "core/state/VtGameStatus.h"
#include "engine/ui/Button.h"
#include "engine/ui/TouchPlayer.h"
#include "game/tutorial/VtTutorialManager.h"
#include "generated/enums/Ref_CmdResult.h"
#include "generated/net/session.h"
#include "net/VtNetwork.h"
#include "script/Targets.h"
#include "ui/common/VtUIGlobalCommon.h"
#include "ui/common/VtUIMessageBox.h"
#include "ui/window/VtUIMode.h"

namespace {

constexpr int PatientSeconds = 90, MostSteps = 25;

// Tells a notice by its visible Type1 button. ReadNotices confirms it there, while other boxes are
// answered through their Type2 buttons.
bool IsNotice(const VtUIMessageBox& box) { return box.m_Type1_Button_Ok->GetNode().IsActiveInScene(); }

bool TakesInput() {
    // Comes before the checks for locks, loading and requests, so a box counts as ready for input
    // even during these.
    if (ScriptedGame::GetTopBox()) return true;
    const VtUIGlobalCommon& common = *VtUIGlobalCommon::Get();
    if (common.IsAnyGlobalInputLock() || common.IsLoadingMode() || VtNetwork::IsRequesting()) return false;
    // Outside of play, the screen must offer something to tap. Otherwise the wait goes on.
    return VtGameStatus::IsPlaying() || !Targets::ListTappable().empty();
}

Routine AskForLastLogin(std::shared_ptr<bool> isAnswered) {
    GetLastLoginInfoReq req;
    req.playerId = VtNetwork::m_userID;
    co_await VtNetwork::RequestNimbo(req, [isAnswered](Ref_CmdResult cmdResult, GetLastLoginInfoRes&) {
        *isAnswered = cmdResult == Ref_CmdResult::SUCCESS;
        return eCommonResponse::PassThrough;
    });
}

}  // namespace

void Recovery::WaitForInput() {
    for (int waited = 0; waited < PatientSeconds; ++waited) {
        if (Engine::IsQuitting()) throw ScriptFailure("the game has quit");
        if (TakesInput()) {
            game.Settle();
            // Settling lets the game run on, which may lock the input again or quit the game, so
            // both are checked a second time.
            if (!Engine::IsQuitting() && TakesInput()) return;
        }
        game.Wait(1);
    }
    throw ScriptFailure("the screen takes no input");
}

void Recovery::Tap(const Node& button) {
    TouchPlayer().Tap(button);
    game.Settle();
}

void Recovery::ReadNotices() {
    // Looks again after each tap, since closing one box may bring up the next. Questions other
    // than the two below are left to the caller.
    for (int step = 0; step < MostSteps; ++step) {
        WaitForInput();
        const VtUIMessageBox* box = ScriptedGame::GetTopBox();
        if (box && IsNotice(*box))
            Tap(box->m_Type1_Button_Ok->GetNode());
        else if (box && (box->CurrentMessageBoxID() == Ref_MessageBox::Network_Unstable_Retry ||
                         box->CurrentFreeBundleString() == Ref_FreeBundleString::Game_Update))
            Tap(box->m_Type2_Button_Ok->GetNode());
        else
            return;
    }
    throw ScriptFailure("the notices do not end");
}

bool Recovery::GoHome() {
    std::set<std::string> declined;
    std::string screen;
    for (int step = 0; step < MostSteps; ++step) {
        ReadNotices();
        // Keeps the previous look in `last`, so that the last branch can tell whether the screen
        // has changed since the step before.
        const std::string last = std::exchange(screen, ScriptPlayer::Look());
        if (const VtUIMessageBox* box = ScriptedGame::GetTopBox()) {
            // Declines each question the first time, and accepts it the second time. Never quits the game.
            const bool isQuit = box->CurrentFreeBundleString() == Ref_FreeBundleString::Game_Quit_Ask;
            // insert() reports true only for a text that is new to the set. A question that
            // returns after being declined is therefore accepted, which keeps it from using up all
            // the steps. The quit question never enters the set, so it is declined each time.
            const bool isDeclined = isQuit || declined.insert(box->CurrentOutputString()).second;
            Tap((isDeclined ? box->m_Type2_Button_Cancel : box->m_Type2_Button_Ok)->GetNode());
            // The question whether to quit proves that the player is home only if the default mode
            // is showing. In any other mode, the search goes on.
            if (isQuit && VtUIMode::Current() == VtUIMode::Default()) return true;
        } else if (VtGameStatus::Get() == eVtGameStatus::Prologue) {
            return false;
        } else if (!Targets::Find("Prologue/Skip").empty()) {
            player.Step("tap Prologue/Touch");  // continues the prologue after the avatar's creation
        } else if (!VtGameStatus::IsPlaying()) {
            if (Targets::Find("Messenger").empty())
                game.Wait(2);
            else
                player.Step("tap Messenger");
        } else if (VtGameStatus::Get() == eVtGameStatus::PlayingTutorial && VtTutorialManager::Running()) {
            return true;  // the tutorial keeps new players at home
        } else {
            if (screen == last) game.Wait(2);  // an animation may have to end first
            player.Step("back");
        }
    }
    throw ScriptFailure("there is no way home");
}

void Recovery::SendRequest() {
    // Shared with the request, whose reply may still arrive after this function has given up and
    // thrown. It starts as false.
    const auto isAnswered = std::make_shared<bool>();
    VtTask::Request(AskForLastLogin(isAnswered));
    if (!game.WaitUntil([&] { return *isAnswered; }, PatientSeconds)) throw ScriptFailure("no further request works");
}
