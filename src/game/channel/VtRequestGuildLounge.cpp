/*
 * Takes the player into the guild hall, reloads the hall's data and tells the server when the
 * player leaves. Entering gives up the current shared field first, then asks the server, and loads
 * the hall only after a successful reply, whose handler has by then filled VtGuildMgr, the profile
 * and the home. If a step fails, the routine undoes what the server may have recorded and finds
 * the player another place. A reload skips all this and only refreshes the hall that the player is
 * in.
 */
#include "game/channel/VtRequestGuildLounge.h"

#include "core/tasks/VtTask.h"
#include "data/rules/GuildTerms.h"
#include "data/text/VtString.h"
#include "game/channel/VtGuildMgr.h"
#include "game/field/change/VtFieldChange.h"
#include "game/field/change/VtRequestField.h"
#include "game/guild/office/CDGuild.h"
#include "game/guild/office/CDGuildOffince.h"
#include "game/guild/office/GuildContext.h"
#include "game/guild/office/VtRequestGuild.h"
#include "game/player/CDHome.h"
#include "game/player/CDProfile.h"
#include "game/server/IsLive.h"
#include "game/server/OnSuccess.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/net/guild.h"

namespace {

eCommonResponse Res_RequestEnterGuildLounge(Ref_CmdResult cmdResult, const EnterGuildLoungeRes& res) {
    CDUser* me = CDUser::Mine();
    VtGuildMgr* hall = VtGuildMgr::Get();
    if (cmdResult == Ref_CmdResult::GUILD_MEMBER_NOT_BELONG) {
        OnExpelledFromGuild();  // the game has missed the server's message about the expulsion
        VtString::MsgBox(Ref_MessageBox::Banned_From_Guild);
        return eCommonResponse::PassThrough;
    }
    // Nothing of the reply is stored unless the request succeeded and both the user and the hall
    // exist.
    if (cmdResult != Ref_CmdResult::SUCCESS || !me || !hall) return eCommonResponse::NextExecute;
    me->Home->SetByGuildDB(res);
    if (res.guildProfile) {
        hall->SetGuildInfo(*res.guildProfile);
        VtTask::Request(VtRequest::_RequestGuildGameData(false));
        CDGuild& guild = *CDGuild::Get();
        guild.SetGuildMemberRewardTime(res.nextDailyInitTime);
        guild.SetMaxGuildLevel();
        guild.RequestItemList(CDGuild::RequestItemListCommand::Join);
    }
    if (res.myGuildMember) {
        CDProfile& profile = *me->Profile;
        hall->SetGuildMember(*res.myGuildMember);
        profile.SetByDB(*res.myGuildMember, true);
        // Must follow SetByDB, because the two profile checks read what it has just stored. Only a
        // master can get the mark.
        profile.SetIsGuildOfficMark(res.myGuildMember->type == GuildTerms::Master &&
                                    (profile.IsMemberRequest() || profile.IsChangeMaster()));
    }
    return eCommonResponse::PassThrough;
}

void Res_RequestEnterGuildLoungeReload(CDUser& me, const EnterGuildLoungeRes& res) {
    VtGuildMgr* hall = VtGuildMgr::Get();
    // Without zones, or after the player has left the hall, the whole reply is dropped, including
    // the profile and the game data.
    if (res.guildZoneList.IsNone() || !hall || VtChannelMgr::Current() != hall) return;
    if (res.guildProfile) hall->SetGuildInfo(*res.guildProfile);
    if (res.myGuildMember) me.Profile->SetByDB(*res.myGuildMember, true);
    if (res.guildGameData) CDGuildOffince::Get()->SetGuildGameData(*res.guildGameData);
    me.Home->SetByGuildDB(res);
    hall->SetZones(res.guildZoneList);
    hall->Reloading_Guild();
}

}  // namespace

Routine VtRequest::_RequestEnterGuildLounge(bool reload) {
    EnterGuildLoungeReq req;
    req.reload = reload;
    VtGuildMgr* hall = VtGuildMgr::Get();
    if (!IsLive() || !hall) co_return;
    if (reload) {
        const PacketWait wait(eVtLock::_RequestGuildJoin);
        co_await VtNetwork::RequestNimbo(req, OnSuccess(Res_RequestEnterGuildLoungeReload));
        co_return;
    }
    if (VtChannelMgr::Current() == hall || !hall->IsEnterCheck()) co_return;
    const auto change = VtFieldChange::Begin("VtRequest._RequestEnterGuildLounge", VtFieldChange::eKind::Square);
    if (!change) co_return;
    const PacketWait wait(eVtLock::_RequestGuildJoin);
    // Read before _LeaveSharedField, which takes the player out of the channel. The last line
    // needs to know whether there was one.
    const bool wasInChannel = VtChannelMgr::InChannel();
    co_await VtChannelMgr::_LeaveSharedField();
    // The leave has failed, so the player stays in the old channel and the hall isn't requested.
    if (VtChannelMgr::InChannel()) co_return;
    const auto request = VtNetwork::RequestNimbo(req, Res_RequestEnterGuildLounge);
    co_await request;
    if (request.IsSuccess()) co_await VtChannelMgr::_Enter(VtGuildMgr::Get(), change, 0);
    // The server has let the player in, or may have done so, but the hall isn't loading. The leave
    // request keeps the server from counting the player as present.
    if (!change->IsLoading() && (request.IsSuccess() || IsOutcomeUnknown(request.GetResult())))
        co_await _GuildLoungeLeaveReq();
    // The old channel is gone and the hall didn't load, so the player would otherwise be left
    // without a shared field.
    if (wasInChannel && !change->IsLoading()) VtTask::Request(_GoToVelmora());
}

Routine VtRequest::_GuildLoungeLeaveReq() {
    const PacketWait wait(eVtLock::_GuildLoungeLeave);
    // The plus sign turns the lambda into a plain function pointer for OnSuccess. This works only
    // while the lambda captures nothing.
    const auto nothing = [](CDUser&, const LeaveGuildLoungeRes&) {};
    if (IsLive()) co_await VtNetwork::RequestNimbo(LeaveGuildLoungeReq(), OnSuccess(+nothing));
}
