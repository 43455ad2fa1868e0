// Requests for leaving or disbanding a guild, and for buying back the player's contribution.
#include "core/tasks/VtTask.h"
#include "data/text/VtString.h"
#include "game/channel/VtGuildMgr.h"
#include "game/field/objects/VtFieldActionCtrl.h"
#include "game/guild/join/VtUIWindowGuildJoin.h"
#include "game/guild/office/GuildContext.h"
#include "game/guild/office/VtRequestGuild.h"
#include "game/guild/office/VtUIWindowGuildOffice.h"
#include "game/player/CDProfile.h"
#include "game/server/IsLive.h"
#include "game/server/OnSuccess.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_CmdResult.h"
#include "generated/enums/Ref_FieldGroup.h"
#include "generated/enums/Ref_UIString.h"
#include "generated/net/guild.h"
#include "generated/net/player.h"
#include "ui/window/VtUIMode.h"

namespace {

// Ends the membership on the client, both after leaving and after disbanding. The record from the
// reply is stored before the guild's id is cleared, so an id that it may bring can't remain in the
// profile. The contribution is read after that.
void EndMembership(CDUser& me, const GuildMember& former) {
    me.Profile->SetByDB(former, true);
    me.Profile->SetGuildID("");
    ForgetGuild();
    // With 120 points left, the office lets the player choose and the hall isn't left yet. With 0
    // there is nothing to choose, so the player goes home and the contribution is given up.
    if (me.Profile->UserGuildContribution() != 0) {
        if (VtUIWindowGuildOffice* office = VtUIMode::WindowGuildOffice()) office->SelectRecoverContribution();
    } else {
        // Doesn't wait for the server. The request below calls LeaveGuildHall once more when it
        // ends.
        VtRequest::LeaveGuildHall();
        VtTask::Request(VtRequest::_RequestRecoverContribution(false));
    }
}

void Res_LeaveoutGuild(CDUser& me, const LeaveGuildRes& res) {
    // A reply without the member's record changes nothing here, and the player stays in the guild
    // on the client.
    if (res.userGuildMember) EndMembership(me, *res.userGuildMember);
}

void Res_RequestDisbandGuildMember(CDUser& me, const DisbandGuildRes& res) {
    if (res.guildMember) EndMembership(me, *res.guildMember);
}

eCommonResponse Res_RequestRecoverContribution(Ref_CmdResult cmdResult, RecoverContributionRes& res) {
    // The player learns the reason here, so the result is PassThrough, as after a success. Other
    // failures return NextExecute.
    if (cmdResult == Ref_CmdResult::GUILD_MEMBER_CONTRIBUTION_ZERO) {
        VtString::MsgBoxOk(VtString::Get(Ref_UIString::Dsc_Guild_Nothing_To_Recover));
        return eCommonResponse::PassThrough;
    }
    const CDUser* me = CDUser::Mine();
    if (cmdResult != Ref_CmdResult::SUCCESS || !me) return eCommonResponse::NextExecute;
    // Stores the member's record and the money before the join window is updated, so that it can
    // show both as they are after the purchase.
    me->Profile->SetByDB(res.userGuildMember, true);
    me->Profile->SetByDB(res.userMoney);
    if (VtUIWindowGuildJoin* window = VtUIMode::WindowGuildJoin().IfShown()) window->UpdateMyBaseInfo();
    return eCommonResponse::PassThrough;
}

}  // namespace

void VtRequest::LeaveGuildHall() {
    VtUIMode::End(eVtUIMode::Guild_Donation_Office, VtUIMode::useWindowTask);
    VtChannelMgr* field = VtChannelMgr::Current();
    // The player may be in another field when the reply arrives. Comparing the current channel
    // with the guild's makes sure that they are sent home from the guild's hall and not from
    // elsewhere.
    if (field && field == VtGuildMgr::Get())
        field->_ChannelLeave("", VtFieldActionCtrl::eActionType::GoHome, Ref_FieldGroup::Max);
}

Routine VtRequest::_RequestLeaveoutGuild() {
    const PacketWait wait(eVtLock::CheckOnce);
    if (IsLive()) co_await VtNetwork::RequestNimbo(LeaveGuildReq(), OnSuccess(Res_LeaveoutGuild));
}

Routine VtRequest::_RequestDisbandGuildMember() {
    const PacketWait wait(eVtLock::CheckOnce);
    if (IsLive()) co_await VtNetwork::RequestNimbo(DisbandGuildReq(), OnSuccess(Res_RequestDisbandGuildMember));
}

// Buys back the player's contribution points from the former guild, or gives them up if isRecover is false. Then leaves
// the guild's hall.
Routine VtRequest::_RequestRecoverContribution(bool isRecover) {
    const PacketWait wait(eVtLock::_RequestGuildJoin);
    RecoverContributionReq req;
    req.yesOrNo = isRecover;
    if (IsLive()) co_await VtNetwork::RequestNimbo(req, Res_RequestRecoverContribution);
    // Runs after a failure too, and when nothing was sent, so that the player doesn't remain in
    // the hall of a former guild.
    LeaveGuildHall();
}
