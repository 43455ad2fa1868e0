/*
 * Creates and deletes the player's account, and tells the server the player's messenger ids. For a
 * new player, the nickname is checked first, a question asks for confirmation, and the answer OK
 * sends the creation, which ends with a login to the new account. If IsLive() is false, the name
 * counts as accepted and _CreateUser_Client takes over the creation. Reply handlers return
 * PassThrough once they have dealt with a reply, and NextExecute for failures that they show no
 * message for.
 */
#include "game/startup/VtRequestAccount.h"

#include "core/diagnostics/VtUtilCrash.h"
#include "core/files/VtGlobalLocalDBMgr.h"
#include "core/state/VtGameStatus.h"
#include "core/tasks/VtTask.h"
#include "data/text/VtString.h"
#include "engine/device/Services.h"
#include "game/analytics/TallyPlayManager.h"
#include "game/analytics/VtTrackingMgr.h"
#include "game/devtools/VtRequestDeveloper.h"
#include "game/platform/PauseWithoutReconnect.h"
#include "game/server/IsLive.h"
#include "game/startup/screens/CDAccountCreate.h"
#include "game/startup/VtRequestLogin.h"
#include "generated/enums/eVtLock.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/net/session.h"
#include "net/PacketWait.h"
#include "net/VtNetRandom.h"
#include "net/VtNetwork.h"
#include "ui/common/MessageBoxAnswers.h"

namespace {

void AskToConfirm() {
    // The request is built only when the player answers OK, from what CDAccountCreate holds at
    // that moment.
    VtString::MsgBox(Ref_MessageBox::Make_Account_Confirm_Nick, OnOkYes([] {
                         CDAccountCreate::Get()->GiveToPlayer();
                         VtRequest::Do_CreateUser(CDAccountCreate::Get()->MakeRequest());
                     }));
}

eCommonResponse OnRes_CheckNickName(Ref_CmdResult cmdResult, CheckNicknameRes& data) {
    if (cmdResult != Ref_CmdResult::SUCCESS) return eCommonResponse::NextExecute;
    // The request itself has succeeded here; this second code says whether the name is accepted. A
    // code that none of the branches knows gets the general message for that code.
    const auto refusal = Ref_CmdResult(data.errorCode);
    if (data.errorCode == 0)
        AskToConfirm();
    else if (refusal == Ref_CmdResult::NIMBO_NETWORKFAILURE || refusal == Ref_CmdResult::INVALID_NICKNAME)
        VtString::MsgBox(Ref_MessageBox::Make_Account_Failed_Nick_Letter);
    else if (refusal == Ref_CmdResult::DUP_USER_NICKNAME)
        VtString::MsgBox(Ref_MessageBox::Make_Account_Failed_Nick_Occupied);
    else if (!VtRequest::ShowBannedWordBox(refusal, data.bannedWord))
        VtString::MsgBox(refusal);
    return eCommonResponse::PassThrough;
}

Routine _CheckNickName(std::string nickName) {
    // A local of the routine, so it lasts until the reply has been handled.
    PacketWait wait(eVtLock::CheckOnce);
    CheckNicknameReq req;
    req.nickname = nickName;
    co_await VtNetwork::RequestNimbo(req, OnRes_CheckNickName);
}

// The name can still be refused although it passed the check, for example if another player took
// it in the meantime. The login isn't started here but in _CreateUser, once the request has ended.
eCommonResponse OnRes_CreateUser_Nimbo(Ref_CmdResult cmdResult, CreateUserRes&) {
    switch (cmdResult) {
        case Ref_CmdResult::SUCCESS:
            VtPlatformMgr::Write_ActionLog(eActionLog::NicknameSetting);
            TallyPlayManager::Instance().AddTallyDictionary(TallyPlayManager::TALLY_GET_CHARACTER, "1");
            VtTrackingMgr::CreateAccount();
            return eCommonResponse::PassThrough;
        case Ref_CmdResult::INVALID_NICKNAME:
            VtString::MsgBox(Ref_MessageBox::Make_Account_Failed_Nick_Letter);
            return eCommonResponse::PassThrough;
        case Ref_CmdResult::DUP_USER_NICKNAME:
            VtString::MsgBox(Ref_MessageBox::Make_Account_Failed_Nick_Occupied);
            return eCommonResponse::PassThrough;
        default:
            return eCommonResponse::NextExecute;
    }
}

template <class REQ>
void SetOrrinIds(REQ& req) {
    VtPlatformMgr* platform = VtPlatformMgr::Get();
    if (!platform) return;
    req.orrinUserId = platform->OrrinUserId();
    req.orrinServiceUserId = platform->OrrinServiceUserId();
    // An empty id is not sent, so the temporary one from SetPlatformIds stays in place.
    if (const std::string uuid = platform->OrrinUUID(); !uuid.empty()) req.orrinUUID = uuid;
}

void SetPlatformIds(CreateUserReq& req) {
    constexpr int32_t most = 1'073'741'823;
    // Two numbers make it unlikely that two players get the same temporary id. For example, 12 and
    // 345 give tempuuid12-345.
    int32_t first = VtNetRandom::CreateRandomNumber(0, most), second = VtNetRandom::CreateRandomNumber(0, most);
    const VtPlatformMgr* platform = VtPlatformMgr::Get();
    req.orrinUser = platform && platform->IsIdpOrrin2();
    req.orrinUUID = Format("tempuuid{0}-{1}", first, second);  // SetOrrinIds replaces this id if there is a real id
    SetOrrinIds(req);
}

Routine _CreateUser(std::shared_ptr<CreateUserReq> req) {
    PacketWait wait(eVtLock::CheckOnce);
    if (!IsLive()) {
        co_await VtRequest::_CreateUser_Client(req);
        co_return;
    }
    SetPlatformIds(*req);
    // Not repeated automatically: if only the reply was lost, a second request could find the
    // nickname taken by the first.
    const auto request = VtNetwork::RequestNimbo(*req, OnRes_CreateUser_Nimbo, {.useRetry = false});
    co_await request;
    // Waiting for the login keeps `wait` alive until the login is over too.
    if (request.IsSuccess()) co_await VtTask::StartRoutine(VtRequest::_LoginToNewAccount());
}

// Tells the server which ids the player has in the messenger. REQ is LinkOrrinAccountReq or UpdateOrrinAccountReq.
template <class REQ>
void SendOrrinIds() {
    REQ req;
    SetOrrinIds(req);
    // Nobody waits for this reply, so the caller goes on at once.
    VtNetwork::RequestNimbo(req, [](Ref_CmdResult cmdResult, typename REQ::Reply&) {
        return cmdResult == Ref_CmdResult::SUCCESS ? eCommonResponse::PassThrough : eCommonResponse::NextExecute;
    });
}

// Accepts any answer, even an error. _Leave then asks the platform to delete the account.
eCommonResponse OnRes_LeaveMustDoRes(Ref_CmdResult, LeaveMustDoRes&, std::shared_ptr<bool> isAnswered) {
    *isAnswered = true;
    return eCommonResponse::PassThrough;
}

Routine _Leave() {
    PacketWait wait(eVtLock::_Leave);
    const auto isAnswered = std::make_shared<bool>(false);
    co_await VtNetwork::RequestNimbo(LeaveMustDoReq(), {OnRes_LeaveMustDoRes, isAnswered});
    // The flag stays false if the request ended without reaching the handler. The platform is then
    // not asked to delete anything, and the account remains.
    if (!*isAnswered) co_return;

    // Empty until the platform answers, which keeps "no answer yet" apart from a failure. It is
    // shared with the callback, so it stays valid whichever of the two ends last.
    auto result = std::make_shared<std::optional<PzResult>>();
    {
        // The guard covers only the wait for the platform and is gone before the result is
        // handled.
        PauseWithoutReconnect guard;
        Services::Get().session->Unregister([result](const PzResult& answer) { *result = answer; });
        while (!*result) co_await NextFrame();
    }
    if ((*result)->isSuccess) {
        if (VtGlobalLocalDBMgr* files = VtGlobalLocalDBMgr::Get()) files->RemoveKeywordLocalInfo();
        if (VtPlatformMgr* platform = VtPlatformMgr::Get()) platform->Status = VtPlatformMgr::eStatus::LogOut;
        // Set last, so that the work of the new status finds the local data removed and the
        // platform logged out. After a failure, none of these three steps is taken.
        VtGameStatus::Set(eVtGameStatus::Leave);
    } else {
        VtString::MsgBox(Ref_MessageBox::Option_Deactivate_Failed);
        VtUtil::Crash_Exception("VtRequest._Leave Fail.", Format("code = {0}", (*result)->code), 2);
    }
}

}  // namespace

void VtRequest::Do_CheckNickName(const std::string& nickName) {
    if (IsLive()) {
        VtTask::Request(_CheckNickName(nickName));
    } else {
        CheckNicknameRes accepted;
        // Goes through the same handler as a server's reply, so the player gets the same question.
        OnRes_CheckNickName(Ref_CmdResult::SUCCESS, accepted);
    }
}

void VtRequest::Do_CreateUser(const CreateUserReq& looks) {
    // The routine runs on after this call returns, so it gets its own copy of `looks`.
    VtTask::Request(_CreateUser(std::make_shared<CreateUserReq>(looks)));
}

eCommonResponse VtRequest::OnRes_CreateUser_Client(Ref_CmdResult cmdResult, const std::shared_ptr<VtDBUser>& dbUser) {
    if (cmdResult != Ref_CmdResult::SUCCESS) return eCommonResponse::NextExecute;
    if (!dbUser) {
        // A success without user data is reported and then handled as a failure, so no login
        // starts.
        VtDebug::Crash_Critical_Exception("VtRequest.OnRes_CreateUser [ userData is null ].");
        return eCommonResponse::NextExecute;
    }
    VtTask::StartRoutine(_LoginToNewAccount());
    return eCommonResponse::PassThrough;
}

void VtRequest::Do_LinkOrrinAccount() { SendOrrinIds<LinkOrrinAccountReq>(); }

void VtRequest::Do_UpdateOrrinAccount() { SendOrrinIds<UpdateOrrinAccountReq>(); }

void VtRequest::Do_Leave() { VtTask::Request(_Leave()); }

// Sets the flag only on success. Whoever passed it in can read the outcome after the request.
eCommonResponse VtRequest::OnRes_Leave_Nimbo(Ref_CmdResult cmdResult, LeaveRes&, std::shared_ptr<bool> isLeaveOk) {
    if (cmdResult != Ref_CmdResult::SUCCESS) return eCommonResponse::NextExecute;
    *isLeaveOk = true;
    return eCommonResponse::PassThrough;
}

// Returns false without showing anything if the code isn't about a banned word, so the caller can
// choose another message.
bool VtRequest::ShowBannedWordBox(Ref_CmdResult errorCode, const Text& bannedWord) {
    const bool isWhole = errorCode == Ref_CmdResult::NICKNAME_BANNED_WORD_WHOLE;
    if (!isWhole && errorCode != Ref_CmdResult::NICKNAME_BANNED_WORD_PARTIAL) return false;
    VtString::MsgBox(
        isWhole ? Ref_MessageBox::Make_Account_Failed_Nick_Equal : Ref_MessageBox::Make_Account_Failed_Nick_Included,
        {}, bannedWord);
    return true;
}
