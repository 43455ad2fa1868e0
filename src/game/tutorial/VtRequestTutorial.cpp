/*
 * Reports a reached save point to the server and turns the reply into flags on VtTutorialManager.
 * Req_TutorialSave clears IsSaveComplete, sends the request and waits. OnRes_TutorialSave sets the
 * flag once the save point is known to be stored, and records the point in the player's
 * CDTutorial. The reply to a reward request goes to a handler that does nothing.
 */
#include "game/tutorial/VtRequestTutorial.h"

#include "game/farm/VtUIWindowMenuGatherTool.h"
#include "game/platform/VtPlatformMgr.h"
#include "game/player/CDUser.h"
#include "game/server/OnSuccess.h"
#include "game/server/RequestRules.h"
#include "game/tutorial/CDTutorial.h"
#include "game/tutorial/VtTutorialManager.h"
#include "generated/data/DBC_TutorialSavePoint.h"
#include "generated/enums/eVtLock.h"
#include "generated/enums/Ref_CmdResult.h"
#include "generated/net/player.h"
#include "generated/net/tutorial.h"
#include "net/PacketWait.h"
#include "net/VtNetwork.h"
#include "ui/window/VtUIMode.h"

namespace {

void SetSaveComplete(bool isComplete) {
    if (VtTutorialManager* tutorials = VtTutorialManager::GET()) tutorials->IsSaveComplete = isComplete;
}

void Apply(const SaveTutorialRes& res) {
    // A save point without a row in the table is only left out of the action log. The reply still
    // reaches the player's data.
    const Row<DBC_TutorialSavePoint> point = DBC_TutorialSavePoint::GetData(res.savePointId, false);
    if (point && point->TutorialId == VtTutorialManager::MainTutorialBaseID)
        VtPlatformMgr::Write_ActionLog_TutorialComplete(res.savePointId);
    if (CDUser* me = CDUser::Mine()) me->Tutorial->SetByNimbo(res);
}

// Handles the reply to a save. If the server has refused the save, the tutorial's step asks the player whether to try
// again.
eCommonResponse OnRes_TutorialSave(Ref_CmdResult cmdResult, SaveTutorialRes& res, int32_t savePointId) {
    // If a save of 301 is answered with SUCCESS and savePointId 0, the second branch runs and
    // records 301 from the argument.
    if (cmdResult == Ref_CmdResult::SUCCESS && res.savePointId != 0) {
        Apply(res);
    } else if (cmdResult == Ref_CmdResult::SUCCESS || cmdResult == Ref_CmdResult::ALREADY_COMPLETED_TUTORIAL) {
        // The server has stored the save point, but the reply doesn't contain it.
        if (CDUser* me = CDUser::Mine()) me->Tutorial->AddSavePointComplete(savePointId);
    } else {
        // This branch returns before IsSaveComplete is set, so the flag stays false as
        // Req_TutorialSave left it.
        const bool isInDoubt = VtRequest::IsSessionFailure(cmdResult) || VtRequest::IsOutcomeUnknown(cmdResult);
        if (VtTutorialManager* tutorials = VtTutorialManager::GET()) tutorials->IsSaveInDoubt = isInDoubt;
        return isInDoubt ? eCommonResponse::NextExecute : eCommonResponse::PassThrough;
    }
    SetSaveComplete(true);
    return eCommonResponse::PassThrough;
}

void OnRes_TutorialReward(CDUser&, const RewardTutorialRes&) {}

}  // namespace

Routine VtRequest::Req_TutorialSave(int32_t savePointId) {
    // The local lives in the coroutine until the awaited request has ended, so the wait covers the
    // whole exchange.
    const PacketWait wait(eVtLock::CheckOnce);
    if (VtUIWindow* tools = VtUIMode::WindowMenuGatherTool().IfShown()) tools->CloseWindow();
    // Cleared before sending, so that the success of an earlier save can't pass for this one's.
    SetSaveComplete(false);
    SaveTutorialReq req;
    req.savePointId = savePointId;
    co_await VtNetwork::RequestNimbo(req, {OnRes_TutorialSave, savePointId});
}

Routine VtRequest::Req_TutorialReward(int32_t savePointId, int32_t rewardId) {
    const PacketWait wait(eVtLock::CheckOnce);
    RewardTutorialReq req;
    // The save point travels in tutorialId, and the reward in tutorialStep.
    req.tutorialId = savePointId;
    req.tutorialStep = rewardId;
    co_await VtNetwork::RequestNimbo(req, OnSuccess(OnRes_TutorialReward));
}
