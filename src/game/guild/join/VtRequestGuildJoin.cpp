// Finding, founding and joining a guild.
#include "core/scene/VtUtilTemplate.h"
#include "data/text/VtString.h"
#include "game/guild/join/CDGuildJoin.h"
#include "game/guild/join/VtUIWindowGuildBuildPopup.h"
#include "game/guild/join/VtUIWindowGuildJoin.h"
#include "game/guild/office/GuildContext.h"
#include "game/guild/office/VtRequestGuild.h"
#include "game/player/CDProfile.h"
#include "game/player/Me.h"
#include "game/server/IsLive.h"
#include "game/server/OnSuccess.h"
#include "game/shop/VtUtilPrice.h"
#include "generated/enums/eBundleNameType.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_CmdResult.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Ref_UIString.h"
#include "generated/net/guild.h"
#include "generated/net/player.h"
#include "ui/common/VtUIMessageBox.h"
#include "ui/window/VtUIMode.h"

namespace {

using State = GuildMember::UserGuildState;

// Closes the join window. Called when the player closes a message that says that they belong to a guild now.
void LeaveJoinWindow(VtUIMessageBox*, Type_MessageBoxResult) {
    // Ending the mode, rather than closing the window alone, undoes what
    // VtUIWindowGuildJoin::OnShowWindow began.
    VtUIMode::End(eVtUIMode::Guild_Unentered, VtUIMode::useWindowTask);
}

void ShowGuilds() {
    // If the window isn't shown, the new list just stays in CDGuildJoin. The window draws it in
    // OnShowBefore when it opens next.
    if (VtUIWindowGuildJoin* window = VtUIMode::WindowGuildJoin().IfShown()) window->UpdateLayoutScrollView();
}

void Res_RecommendGuildNimbo(CDUser&, const RecommendGuildRes& res) {
    // The list must be stored before ShowGuilds, which reads it from CDGuildJoin.
    CDGuildJoin::Get()->SetRecommendGuildList(res.guildBriefInfo);
    ShowGuilds();
}

// PassThrough means that the result has been dealt with here. NextExecute leaves it to the common
// handling of results. The other handlers below use the two values in the same way.
eCommonResponse Res_GetSearchGuildsNimbo(Ref_CmdResult cmdResult, SearchGuildRes& res) {
    // A search without a hit arrives as an error code. The empty list makes SetBySearchGuildList
    // tell the player, and since the old list remains, no redraw is needed.
    if (cmdResult == Ref_CmdResult::GUILD_NOT_EXIST) {
        CDGuildJoin::Get()->SetBySearchGuildList({});
        return eCommonResponse::PassThrough;
    }
    if (cmdResult != Ref_CmdResult::SUCCESS) return eCommonResponse::NextExecute;
    CDGuildJoin::Get()->SetBySearchGuildList(res.guildBriefInfos);
    ShowGuilds();
    return eCommonResponse::PassThrough;
}

// Turns the refusal of a new guild into a message. The currency matters only when the player can't
// pay.
void ShowFoundingRefusal(Ref_CmdResult code, Ref_PriceType currency) {
    using enum Ref_CmdResult;
    switch (code) {
        case NIMBO_NETWORKFAILURE:
            VtString::MsgBox(Ref_MessageBox::Make_Account_Failed_Nick_Letter);
            break;
        case NICKNAME_BANNED_WORD_PARTIAL:
            VtString::MsgBox(Ref_MessageBox::Input_GuildName_Failed_Included_BanWord);
            break;
        case NICKNAME_BANNED_WORD_WHOLE:
            VtString::MsgBox(Ref_MessageBox::Input_GuildName_Failed_Equal_BanWord);
            break;
        case NOT_ENOUGH_PRICE:
            VtUtil::ShowNotEnoughValueMsgBox(currency);
            break;
        case GUILD_DUP_NAME:
            VtString::MsgBox(Ref_MessageBox::Input_GuildName_Failed_Occupied);
            break;
        case GUILD_ALREADY_JOINED:
            // The player has been accepted by another guild in the meantime, so closing this
            // message also closes the join window. The other refusals leave it open for a new
            // attempt.
            VtString::MsgBox(Ref_MessageBox::Accepted_Another_Guild, LeaveJoinWindow);
            break;
        case GUILD_MEMBER_RESTRICT_JOIN:
            VtString::MsgBox(Ref_MessageBox::Grace_Period_Guild_Admission);
            break;
        // Codes without a text of their own share a general refusal.
        default:
            VtString::MsgBoxOk(VtString::Get(Ref_UIString::Dsc_Guild_Build_Refused));
            break;
    }
}

// Founding a guild is expensive, so the success message gets an ornament of its own.
void Celebrate(const Text& guildName) {
    VtUIMessageBox* box = VtString::MsgBox(Ref_MessageBox::Create_Guild_Success, LeaveJoinWindow, guildName);
    const Ref<Template> mark = VtUtil::ResourcesLoad<Template>("Guild/Founded", eBundleNameType::UI);
    // The ornament is optional: if it can't be loaded, the plain message remains.
    if (box && mark) box->Crown(*mark);
}

// Brings the player's profile up to date after the founding, then replaces the popup with the
// success message.
void Res_CreateGuildNimbo(CDUser& me, const CreateGuildRes& res, Ref_PriceType currency) {
    // This handler receives no command result, so a refusal has to be read from the reply itself,
    // where 0 stands for success. Returning here leaves the profile and the popup untouched.
    if (res.errorCode != 0) return ShowFoundingRefusal(Ref_CmdResult(res.errorCode), currency);
    me.Profile->SetByDB(res.userMoney);
    // The founder is the first member of a new guild, so the front record is taken as the player's
    // own. front() needs the check for an empty list.
    if (!res.guildMemberList.empty()) me.Profile->SetByDB(res.guildMemberList.front(), true);
    me.Profile->SetByDB(res.guildProfile);
    VtUIWindow::CloseWindow(VtUIMode::WindowGuildBuildPopup().IfShown());
    // If the reply has no profile, the message is still shown, with an empty name.
    Celebrate(res.guildProfile ? res.guildProfile->name : Text(""));
}

// Handles the reply to an application. guildId is the guild that was asked for; the branches need
// it to find the row, even when the reply names no guild.
eCommonResponse Res_RequestGuildJoinNimbo(Ref_CmdResult cmdResult, TryJoinGuildRes& res, const Text& guildId) {
    using enum Ref_CmdResult;
    const CDUser* me = CDUser::Mine();
    VtUIWindowGuildJoin* window = VtUIMode::WindowGuildJoin().IfShown();
    if (cmdResult == GUILD_INVALID_RECRUITMENT) {
        VtString::MsgBox(Ref_MessageBox::Not_Recruit_Guild);
    } else if (cmdResult == GUILD_MEMBER_RESTRICT_JOIN) {
        VtString::MsgBox(Ref_MessageBox::Grace_Period_Guild_Admission);
    } else if (cmdResult == GUILD_MEMBER_OVER_LIMIT_COUNT) {
        VtString::MsgBox(Ref_MessageBox::Maximum_Guild_Members);
        // The listed member count is out of date by now. Marking the row as full replaces its join
        // button.
        if (window) window->SetMaxMemberGuild(guildId);
    } else if (cmdResult == GUILD_NOT_EXIST) {  // the guild was disbanded meanwhile
        VtString::MsgBox(cmdResult);
        // The guild is removed before the redraw, so that its row disappears.
        CDGuildJoin::Get()->RemoveGuild(guildId);
        ShowGuilds();
    } else if (cmdResult == GUILD_MEMBER_NOT_ALONE) {
        VtString::MsgBox(Ref_MessageBox::NoMore_Guild_Admission);
    } else if (cmdResult == SUCCESS && me) {
        // The reply may leave the ID empty. The guild that the player chose is used then.
        me->Profile->SetGuildID(res.guildId.empty() ? guildId : res.guildId);
        me->Profile->SetGuildState(int32_t(State::requestJoin));
        me->Profile->SetByDB(res.guildMember, true);
        // The ID and the state must be set before this call, because the slot compares both with
        // its own guild to decide whether to offer the cancel button.
        if (window) window->UpdateSlotState(me->Profile->GuildID());
    } else {
        // This also catches a success that arrives when there is no user object to store it in.
        return eCommonResponse::NextExecute;
    }
    return eCommonResponse::PassThrough;
}

// Handles the reply to a withdrawal. The guild may have decided before the withdrawal reached the
// server, so acceptance and refusal are possible outcomes here too.
eCommonResponse Res_CancelGuildJoinNimbo(Ref_CmdResult cmdResult, CancelJoinGuildRes& res) {
    using enum Ref_CmdResult;
    const CDUser* me = CDUser::Mine();
    if (!me) return eCommonResponse::NextExecute;
    // The guild was faster and has accepted the player. The early return matters: the code below
    // would clear the guild ID, which is now the ID of the player's own guild.
    if (cmdResult == GUILD_ALREADY_JOINED) {
        me->Profile->SetGuildState(int32_t(State::belong));
        VtString::MsgBox(Ref_MessageBox::Accepted_This_Guild, LeaveJoinWindow);
        return eCommonResponse::PassThrough;
    }
    if (cmdResult == GUILD_MEMBER_NOT_REQUESTJOIN) {
        VtString::MsgBox(Ref_MessageBox::Already_Reject_Guild_Admission);
        me->Profile->SetGuildState(int32_t(State::reject));  // until the player confirms TellOfRefusal's message
    } else if (cmdResult == SUCCESS) {
        me->Profile->SetGuildState(int32_t(State::alone));
    } else {
        return eCommonResponse::NextExecute;
    }
    // Reached after a withdrawal and after a refusal. In both cases no application is open any
    // more, so no guild ID may remain.
    me->Profile->SetGuildID("");
    me->Profile->SetByDB(res.guildMember, true);
    // The empty ID updates all rows, since the profile no longer tells which of them had the
    // cancel button.
    if (VtUIWindowGuildJoin* window = VtUIMode::WindowGuildJoin().IfShown()) window->UpdateSlotState("");
    return eCommonResponse::PassThrough;
}

// Handles the reply when the player confirms a refusal. Both results that count as settled go on
// to store the member record from the reply.
eCommonResponse Res_ConfirmRejectJoinGuild(Ref_CmdResult cmdResult, ConfirmRejectJoinGuildRes& res) {
    const CDUser* me = CDUser::Mine();
    if (!me) return eCommonResponse::NextExecute;
    if (cmdResult == Ref_CmdResult::GUILD_MEMBER_NOT_REJECT)  // the player has already acknowledged the guild's refusal
        me->Profile->SetGuildState(int32_t(State::alone));
    else if (cmdResult != Ref_CmdResult::SUCCESS)
        return eCommonResponse::NextExecute;
    me->Profile->SetByDB(res.guildMember, true);
    return eCommonResponse::PassThrough;
}

// Handles the reply to GetGuildInfoReq. The player didn't ask for this request, so a lost connection isn't reported.
eCommonResponse Res_GetGuildAnswer(Ref_CmdResult cmdResult, GetGuildInfoRes& res) {
    // The player's presence in the guild's member list is the sign of acceptance.
    if (std::ranges::any_of(res.guildMembers, IsMe, &GuildMember::playerId)) OnGuildAnswer(true);
    // An applicant who isn't a member yet gets this code, so it is an expected answer and not an
    // error. _GetGuildAnswer reads the same code to decide whether to ask about a refusal.
    const bool isNoMember = cmdResult == Ref_CmdResult::GUILD_MEMBER_NOT_JOINED;
    return isNoMember || VtRequest::IsConnectionFailure(cmdResult) ? eCommonResponse::PassThrough
                                                                   : eCommonResponse::NextExecute;
}

// Handles the second question of _GetGuildAnswer: whether the guild has refused the player.
eCommonResponse Res_GetGuildRefusal(Ref_CmdResult cmdResult, ConfirmRejectJoinGuildRes&) {
    if (cmdResult == Ref_CmdResult::SUCCESS) {
        // The server reports a refusal only once, so the player is told now.
        if (VtUIMode::Current() != eVtUIMode::Guild_Unentered)
            VtString::Notice(VtString::Get(Ref_UIString::Dsc_Guild_Refusal));
        // Runs whether or not the notice was shown, so the refusal is passed on even while the
        // join mode is current.
        OnGuildAnswer(false);
    }
    // Here the code means that the guild hasn't decided yet. In Res_ConfirmRejectJoinGuild the
    // same code means that the refusal was confirmed earlier.
    const bool isWaiting = cmdResult == Ref_CmdResult::GUILD_MEMBER_NOT_REJECT;
    return isWaiting || VtRequest::IsConnectionFailure(cmdResult) ? eCommonResponse::PassThrough
                                                                  : eCommonResponse::NextExecute;
}

}  // namespace

Routine VtRequest::_RecommendGuild() {
    // A local of the routine, so it lives until the reply has been handled or the routine is
    // stopped. The requests below hold theirs in the same way.
    const PacketWait wait(eVtLock::_RecommandGuild);
    if (RequireServer()) co_await VtNetwork::RequestNimbo(RecommendGuildReq(), OnSuccess(Res_RecommendGuildNimbo));
}

// The text is passed by value because a routine can outlive its caller's string while it waits.
Routine VtRequest::_GetSearchGuilds(std::string searchString) {
    const PacketWait wait(eVtLock::_SearchGuild);
    SearchGuildReq req;
    req.searchString = searchString;
    if (RequireServer()) co_await VtNetwork::RequestNimbo(req, Res_GetSearchGuildsNimbo);
}

Routine VtRequest::_CreateGuild(std::string guildName, Ref_PriceType currency) {
    const PacketWait wait(eVtLock::_BuildGuild);
    CreateGuildReq req;
    req.name = guildName;
    // The currency travels with the handler, which needs it if the server answers that the money
    // isn't enough.
    if (RequireServer()) co_await VtNetwork::RequestNimbo(req, OnSuccess(Res_CreateGuildNimbo, currency));
}

Routine VtRequest::_RequestGuildJoin(Text guildId) {
    const PacketWait wait(eVtLock::_RequestGuildJoin);
    TryJoinGuildReq req;
    req.guildId = guildId;
    // The guild ID is bound to the handler, since a refusal has to be matched with a row in the
    // list.
    if (IsLive()) co_await VtNetwork::RequestNimbo(req, {Res_RequestGuildJoinNimbo, guildId});
}

Routine VtRequest::_CancelGuildJoin() {
    const PacketWait wait(eVtLock::_CancelGuildJoin);
    if (IsLive()) co_await VtNetwork::RequestNimbo(CancelJoinGuildReq(), Res_CancelGuildJoinNimbo);
}

Routine VtRequest::_ConfirmRejectJoinGuild() {
    const PacketWait wait(eVtLock::_ConfirmReject);
    if (IsLive()) co_await VtNetwork::RequestNimbo(ConfirmRejectJoinGuildReq(), Res_ConfirmRejectJoinGuild);
}

// Finds out in up to two steps what became of an application: first whether the player is in the
// guild, then, if not, whether the guild has refused. It holds no PacketWait, unlike the requests
// above.
Routine VtRequest::_GetGuildAnswer() {
    const CDUser* me = CDUser::Mine();
    // Without an open application there is nothing to ask.
    if (!me || me->Profile->GuildState() != int32_t(State::requestJoin)) co_return;
    GetGuildInfoReq req;
    req.guildId = me->Profile->GuildID();
    // The request is kept in a variable because its result is read after the wait.
    const auto request = VtNetwork::RequestNimbo(req, Res_GetGuildAnswer);
    co_await request;
    // ConfirmRejectJoinGuildReq only succeeds if the guild refused the player. Otherwise the guild hasn't decided yet.
    if (request.GetResult() == Ref_CmdResult::GUILD_MEMBER_NOT_JOINED)
        co_await VtNetwork::RequestNimbo(ConfirmRejectJoinGuildReq(), Res_GetGuildRefusal);
}
