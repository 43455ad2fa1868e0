/*
 * Holds what the steps of a tutorial share: skipping ahead to the next save point, and saving the
 * progress. SaveProgress saves directly through RequestSave if IsLive is true, and otherwise
 * through the tutorial manager, and then ends the skipping. RequestSave repeats the request until
 * the save is complete or the player declines another try. Waiting for a queued save or for the
 * player's answer works through shared tokens, whose destruction ends the wait.
 */
#include "game/tutorial/steps/VtTask_TutorialStep.h"

#include "core/tasks/VtTask.h"
#include "data/text/VtString.h"
#include "game/player/CDUser.h"
#include "game/server/IsLive.h"
#include "game/tutorial/CDTutorial.h"
#include "game/tutorial/VtRequestTutorial.h"
#include "game/tutorial/VtTutorialManager.h"
#include "generated/enums/Ref_UIString.h"
#include "generated/enums/Type_MessageBoxResult.h"

DESCRIBE(VtTask_TutorialStep, VtTask_Base, FIELD(NeedSave), FIELD(IgnoreNextSteps), FIELD(SavePointId_Index),
         FIELD(TutorialBaseId), FIELD(SavePointId), FIELD(TutorialStepId), FIELD(TutorialId), FIELD(TutorialType))

namespace {

// A routine or a message box owns a token until it ends. UntilGone waits until the token is destroyed.
using Token = std::shared_ptr<int>;
Routine UntilGone(std::weak_ptr<int> token) {
    while (!token.expired()) co_await NextFrame();
}

// The token lives in this routine's frame, so it goes away when the save ends and also when the
// queue drops the routine before it has started.
Routine SaveAt(int32_t savePointId, Token token) { co_await VtRequest::Req_TutorialSave(savePointId); }

Routine AskToSaveAgain(std::shared_ptr<bool> again) {
    Token token = std::make_shared<int>();
    const std::weak_ptr<int> isOpen = token;
    // The token has to move into the callback. A copy left in this routine would keep it alive,
    // and the wait below would never end. If the box goes away without an answer, `again` keeps
    // the caller's false, which means no new try.
    VtString::MsgBoxOkCancel(VtString::Get(Ref_UIString::Tutorial_Save_Again),
                             [again, token = std::move(token)](VtUIMessageBox*, Type_MessageBoxResult answer) mutable {
                                 *again = answer == Type_MessageBoxResult::OkYes;
                                 token.reset();
                             });
    co_await UntilGone(isOpen);
}

}  // namespace

Routine VtTask_TutorialStep::_DoTask(VtProgress) { co_await EndOfFrame(); }

bool VtTask_TutorialStep::IsSkipped() {
    const VtTutorialManager* tutorials = VtTutorialManager::GET();
    return tutorials && tutorials->ignoreUntilNextSavePoint;
}

void VtTask_TutorialStep::EndSkipping() const {
    // Changes the flag only while steps are being skipped, so IgnoreNextSteps can prolong skipping
    // here but can't start it.
    if (VtTutorialManager* tutorials = VtTutorialManager::GET(); tutorials && tutorials->ignoreUntilNextSavePoint)
        tutorials->ignoreUntilNextSavePoint = IgnoreNextSteps;
}

Routine VtTask_TutorialStep::RequestSave(bool isQueued) const {
    // Copied before the first wait. From here on, the routine doesn't use the step's fields.
    const int32_t savePointId = SavePointId;
    const Ref<VtTutorialManager> tutorials = VtTutorialManager::GET();
    if (!tutorials) co_return;
    const auto again = std::make_shared<bool>(true);
    while (*again) {
        // Forget the previous save's result. If the queue drops this save, there is no new result, and the old one must
        // not count.
        tutorials->IsSaveComplete = tutorials->IsSaveInDoubt = false;
        if (isQueued) {
            Token token = std::make_shared<int>();
            const std::weak_ptr<int> isGoingOn = token;
            VtTask::Request(SaveAt(savePointId, std::move(token)), false, std::to_string(savePointId));
            co_await UntilGone(isGoingOn);
        } else {
            co_await VtRequest::Req_TutorialSave(savePointId);
        }
        if (!tutorials || tutorials->IsSaveComplete) co_return;
        // If IsSaveInDoubt is set, wait here until the game has reloaded the player's data, which ends the tutorial.
        while (tutorials->IsSaveInDoubt) {
            co_await NextFrame();
            if (!tutorials) co_return;
        }
        *again = false;
        co_await AskToSaveAgain(again);
        if (!tutorials) co_return;
    }
}

Routine VtTask_TutorialStep::SaveProgress() {
    const CDUser* me = CDUser::Mine();
    if (!NeedSave || !me) co_return;
    // If the save point is complete already, EndSkipping isn't called either.
    if (!me->Tutorial->CheckSavePointComplete(SavePointId)) {
        VtTutorialManager* tutorials = VtTutorialManager::GET();
        if (IsLive())
            co_await RequestSave(false);
        else if (tutorials)
            co_await tutorials->SaveTutorial(TutorialBaseId, SavePointId, false);
        // Also reached when the player has chosen to go on without saving.
        EndSkipping();
    }
    co_await PhysicsStep();
}
