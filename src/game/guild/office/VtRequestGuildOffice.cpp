// The requests that a guild's master sends from the guild's office.
#include "core/tasks/VtTask.h"
#include "data/text/VtString.h"
#include "game/channel/VtChannelMgr.h"
#include "game/guild/office/CDGuildOffince.h"
#include "game/guild/office/VtRequestGuild.h"
#include "game/guild/office/VtUIWindowGuildMangerPopup.h"
#include "game/guild/office/VtUIWindowGuildOffice.h"
#include "game/guild/office/VtUIWindowPopupGuildmessage.h"
#include "game/player/CDProfile.h"
#include "game/server/IsLive.h"
#include "game/server/OnSuccess.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_CmdResult.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Ref_UIString.h"
#include "generated/net/guild.h"
#include "generated/net/player.h"
#include "ui/window/VtUIMode.h"

namespace {

// Does nothing while the office is closed, so the handlers can call it without checking for the
// window.
void ShowOffice() {
    if (VtUIWindowGuildOffice* office = VtUIMode::WindowGuildOffice().IfShown()) office->UpdateGuildOfficeUI();
}

// Starts a task and returns before the reply is there. The handler of that request stores the data
// and updates the office itself, so nobody has to call ShowOffice for it. Without a user, nothing
// is loaded.
void ReloadOffice() {
    if (const CDUser* me = CDUser::Mine()) VtTask::Request(VtRequest::_RequestGuildProfile(me->Profile->GuildID()));
}

// Called when a request hasn't succeeded. Reloads the office's data if the outcome is unknown, or if the player is no
// longer the master.
eCommonResponse ReloadIfUnsure(Ref_CmdResult cmdResult) {
    // With an unknown outcome, the server may have carried out the request although the client
    // can't tell. Fresh data settles it.
    if (VtRequest::IsOutcomeUnknown(cmdResult) || cmdResult == Ref_CmdResult::GUILD_MEMBER_INVALID_AUTHORITY)
        ReloadOffice();
    // The result is the same with or without a reload, so the handlers can return it directly as
    // their answer to a failure.
    return eCommonResponse::NextExecute;
}

// Applications

void OnRes_RequestGuildMember_Nimbo(CDUser&, const GetJoinGuildUsersRes& res, bool isAsked) {
    // A missing list leaves the known applicants alone. An empty list is stored, because it says
    // that nobody is waiting any more.
    if (res.requestJoinGuildMemberList.IsNone()) return;
    CDGuildOffince::Get()->SetGuildRequestJoinList(res.requestJoinGuildMemberList);
    VtUIWindowGuildOffice* office = VtUIMode::WindowGuildOffice().IfShown();
    VtUIWindowGuildMangerPopup* manager = office ? office->GetManager() : nullptr;
    // A master who asked for the applicants is taken to their tab. A load that nobody asked for
    // just fills the current tab again, so it can't pull the master away from choosing a
    // successor.
    if (manager) isAsked ? manager->SetRequestGuildList() : manager->Refresh();
}

// Handles the reply after the master has accepted or rejected an applicant. The applicant may have withdrawn in the
// meantime.
template <class Answer>
eCommonResponse OnRes_Applicant(Ref_CmdResult cmdResult, Answer& res) {
    const CDUser* me = CDUser::Mine();
    // There is no application left to answer, so the list on the client is out of date. It is
    // loaded again after the player has answered the box, whatever the answer is, and this opens
    // the applicants' tab.
    if (cmdResult == Ref_CmdResult::GUILD_MEMBER_NOT_REQUESTJOIN) {
        VtString::MsgBox(Ref_MessageBox::Already_Cancle_Guild_Admission, [](VtUIMessageBox*, Type_MessageBoxResult) {
            VtTask::Request(VtRequest::_Request_GuildMember());
        });
        return eCommonResponse::PassThrough;
    }
    // ReloadIfUnsure loads the guild's profile, members and game data, but not its applicants.
    // They need a request of their own, so an unknown outcome starts two loads.
    if (VtRequest::IsOutcomeUnknown(cmdResult)) VtTask::Request(VtRequest::_Request_GuildMember());
    if (cmdResult != Ref_CmdResult::SUCCESS || !me) return ReloadIfUnsure(cmdResult);
    // Without a member in the reply, it isn't known whom to take off the list.
    if (!res.guildMember) return eCommonResponse::PassThrough;
    CDGuildOffince::Get()->UpdateRequestJoinList(res.guildMember->playerId);
    // Counted after the answered applicant has been removed. With two applicants, the first answer
    // leaves one and the mark stays on. The second answer leaves none, which clears both the mark
    // and the flag for requests.
    const bool areThereMore = !CDGuildOffince::Get()->RequestJoinGuildMeberList.empty();
    me->Profile->SetIsGuildOfficMark(areThereMore);
    if (!areThereMore) me->Profile->SetIsMemberRequest(false);
    ShowOffice();
    // A new member changes the guild's member list, which is loaded again. A rejection doesn't
    // change it. The type of the reply decides this at compile time.
    if constexpr (std::is_same_v<Answer, AllowJoinGuildRes>) ReloadOffice();
    return eCommonResponse::PassThrough;
}

// Members

// Returns whether a request has failed because the member has left the guild. In this case, also tells the player and
// loads the members again.
bool HasLeft(Ref_CmdResult cmdResult) {
    // False doesn't mean success, it is returned for each other result as well. The callers
    // therefore test for SUCCESS next. After true they have to stop, because the player has
    // already been told.
    if (cmdResult != Ref_CmdResult::GUILD_MEMBER_NOT_BELONG) return false;
    ReloadOffice();
    VtString::MsgBox(Ref_MessageBox::Already_DropOut_Guild);
    return true;
}

eCommonResponse Res_RequestKickoutGuildMember(Ref_CmdResult cmdResult, KickOutGuildMemberRes& res) {
    if (HasLeft(cmdResult)) return eCommonResponse::PassThrough;
    if (cmdResult != Ref_CmdResult::SUCCESS) return ReloadIfUnsure(cmdResult);
    // Removes the member from the list on the client by id, so that the office can be updated
    // without loading the members again.
    if (res.guildMember) CDGuildOffince::Get()->UpdateKickoutGuildList(res.guildMember->playerId);
    ShowOffice();
    return eCommonResponse::PassThrough;
}

eCommonResponse OnRes_SetEditor(Ref_CmdResult cmdResult, SetEditorRes& res) {
    if (HasLeft(cmdResult)) return eCommonResponse::PassThrough;
    if (cmdResult != Ref_CmdResult::SUCCESS) return ReloadIfUnsure(cmdResult);
    VtString::Notice(VtString::Get(Ref_UIString::Dsc_Member_Position_Change));
    // Stored before ShowOffice, so that the office can show the changed role. If the reply has no
    // list, the old one stays.
    if (!res.guildMembers.IsNone()) CDGuildOffince::Get()->SetGuildMemberList(res.guildMembers);
    ShowOffice();
    return eCommonResponse::PassThrough;
}

eCommonResponse Res_RequestTransGuildMaster(Ref_CmdResult cmdResult, TransferGuildMasterRes& res) {
    const CDUser* me = CDUser::Mine();
    if (HasLeft(cmdResult)) return eCommonResponse::PassThrough;
    if (cmdResult != Ref_CmdResult::SUCCESS || !me) return ReloadIfUnsure(cmdResult);
    if (!res.guildMember) return eCommonResponse::PassThrough;
    // The record from the reply replaces the player's role as master. The marks for waiting
    // applications go off with it, because answering them is now the new master's task.
    me->Profile->SetByDB(*res.guildMember, true);
    me->Profile->SetIsGuildOfficMark(false);
    me->Profile->SetIsMemberRequest(false);
    VtChannelMgr::ShowChangesToOthers();
    ReloadOffice();
    // The office closes because its master's panel is no longer for this player. The reload above
    // goes on without the window: its handler stores the data and skips the update if the office
    // isn't shown.
    VtUIMode::End(eVtUIMode::Guild_Donation_Office, VtUIMode::useWindowTask);
    return eCommonResponse::PassThrough;
}

void Res_RequestConfirmChangeMasterNimbo(CDUser& me, const ConfirmChangedMasterRes&) {
    me.Profile->SetIsChangeMaster(false);
    // The mark on the office serves both the news of the appointment and waiting applications.
    // Once the news has been seen, it stays on if there are applications and goes off if there are
    // none.
    me.Profile->SetIsGuildOfficMark(me.Profile->IsMemberRequest());
}

// The guild's settings

eCommonResponse OnRes_ChangeRecruitmentInfo(Ref_CmdResult cmdResult, ChangeRecuritmentRes& res, bool isOn) {
    if (cmdResult != Ref_CmdResult::SUCCESS) return ReloadIfUnsure(cmdResult);
    // Just stores the option. _ChangeRecruitmentInfo updates the office when the request has
    // ended.
    CDGuildOffince::Get()->ResponseSetMemberAcceptOption(res.result.ToBool(isOn));
    return eCommonResponse::PassThrough;
}

void OnRes_GuildMessege_Nimbo(CDUser&, const ChangeGuildInfoRes& res) {
    if (res.guildProfile) CDGuildOffince::Get()->SetGuildOfficeInfo(*res.guildProfile);
    // The popup closes when the reply arrives and not when the request is sent, so that the text
    // can stay on the screen until then.
    VtUIWindow::CloseWindow(VtUIMode::WindowGuildMsgPopup().IfShown());
    ShowOffice();
}

}  // namespace

Routine VtRequest::_Request_GuildMember(bool isAsked) {
    // The wait has to last until the request ends. Declared inside the `if`, it would end with
    // that block, before anything is sent. The optional stays empty for a load that the master
    // didn't ask for, which then runs without a wait.
    std::optional<PacketWait> wait;
    if (isAsked) wait.emplace(eVtLock::CheckOnce);
    if (IsLive())
        co_await VtNetwork::RequestNimbo(GetJoinGuildUsersReq(), OnSuccess(OnRes_RequestGuildMember_Nimbo, isAsked));
}

Routine VtRequest::_RequestGuildMemberAccept(Text playerId) {
    const PacketWait wait(eVtLock::_RequestGuildJoin);
    AllowJoinGuildReq req;
    req.playerId = playerId;
    if (IsLive()) co_await VtNetwork::RequestNimbo(req, OnRes_Applicant<AllowJoinGuildRes>);
}

Routine VtRequest::_RequestGuildMemberReject(Text playerId) {
    const PacketWait wait(eVtLock::_CancelGuildJoin);
    RejectJoinGuildReq req;
    req.playerId = playerId;
    if (IsLive()) co_await VtNetwork::RequestNimbo(req, OnRes_Applicant<RejectJoinGuildRes>);
}

Routine VtRequest::_RequestKickoutGuildMember(Text playerId) {
    const PacketWait wait(eVtLock::CheckOnce);
    KickOutGuildMemberReq req;
    req.playerId = playerId;
    if (IsLive()) co_await VtNetwork::RequestNimbo(req, Res_RequestKickoutGuildMember);
}

// Appoints the member as decorator if isSet is true, and dismisses them if it is false. Both go
// through the same handler.
Routine VtRequest::_SetEditor(bool isSet, Text playerId) {
    const PacketWait wait(eVtLock::_SetEditor);
    SetEditorReq req;
    req.playerId = playerId;
    req.isSet = isSet;
    if (IsLive()) co_await VtNetwork::RequestNimbo(req, OnRes_SetEditor);
}

Routine VtRequest::_RequestTransGuildMaster(Text playerId) {
    const PacketWait wait(eVtLock::CheckOnce);
    TransferGuildMasterReq req;
    req.playerId = playerId;
    if (IsLive()) co_await VtNetwork::RequestNimbo(req, Res_RequestTransGuildMaster);
}

Routine VtRequest::_RequestConfirmChangeMaster() {
    const PacketWait wait(eVtLock::_RequestGuildJoin);
    if (IsLive())
        co_await VtNetwork::RequestNimbo(ConfirmChangedMasterReq(), OnSuccess(Res_RequestConfirmChangeMasterNimbo));
}

// Sets whether players can apply to the guild. If the server refuses, ShowOffice resets the switch in the office.
Routine VtRequest::_ChangeRecruitmentInfo(bool isOn) {
    const PacketWait wait(eVtLock::_ChangeRecruitInfo);
    ChangeRecuritmentReq req;
    req.recuritment = isOn;
    if (IsLive()) co_await VtNetwork::RequestNimbo(req, {OnRes_ChangeRecruitmentInfo, isOn});
    // Runs after the handler, so it works with the stored option. If switching on is refused, the
    // stored option is still off and the switch goes back.
    ShowOffice();
}

// The message is taken by value, so that the coroutine has its own copy and the caller's string
// may end before the request does.
Routine VtRequest::_Edit_GuildMessage(std::string message) {
    const PacketWait wait(eVtLock::CheckOnce);
    ChangeGuildInfoReq req;
    req.desc = message;
    if (IsLive()) co_await VtNetwork::RequestNimbo(req, OnSuccess(OnRes_GuildMessege_Nimbo));
}
