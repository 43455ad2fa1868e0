// What masters do for their guilds, and how memberships end. Only the master may answer applicants, appoint, remove,
// hand the guild over, and change what it says of itself.
#include "core/settings/VtServerConstants.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/enums/Ref_PushData.h"
#include "generated/net/guild.h"
#include "standin/game/Checks.h"
#include "standin/game/people/Channels.h"
#include "standin/game/people/GuildMembership.h"
#include "standin/game/people/Neighbours.h"
#include "standin/game/people/Notices.h"
#include "standin/game/player/PlayerState.h"
#include "standin/game/player/Wallet.h"
#include "standin/game/StandInGameServer.h"

namespace {

using enum Ref_CmdResult;
using State = GuildMember::UserGuildState;

GuildHall& RequireOwnGuild(Visit& visit) { return RequireGuildOfMaster(visit).Own<GuildHall>(); }

// Applicants

GetJoinGuildUsersRes GetApplicants(Visit& visit, const GetJoinGuildUsersReq&) {
    GetJoinGuildUsersRes res;
    res.requestJoinGuildMemberList = List<GuildMember>::Empty();
    for (const Text& playerId : RequireOwnGuild(visit).applicantIds)
        res.requestJoinGuildMemberList.push_back(DescribeGuildMember(visit, visit.player, playerId));
    return res;
}

PlayerState& RequireApplicant(Visit& visit, const Text& playerId) {
    RefuseUnless(RequireOwnGuild(visit).applicantIds.Contains(playerId), GUILD_MEMBER_NOT_REQUESTJOIN);
    return RequirePlayer(visit, playerId);
}

// Keeps what was decided about another player, and tells them.
template <class Reply>
Reply Tell(Visit& visit, PlayerState& other, Ref_PushData notice) {
    visit.players.MarkChanged(other);
    AddGuildNotice(visit, other.playerId, notice, visit.player);
    Reply res;
    res.guildMember = DescribeGuildMember(visit, visit.player, other.playerId);
    return res;
}

AllowJoinGuildRes AllowJoinGuild(Visit& visit, const AllowJoinGuildReq& req) {
    PlayerState& applicant = RequireApplicant(visit, req.playerId);
    GuildHall& guild = RequireOwnGuild(visit);
    RefuseUnless(!IsGuildFull(guild), GUILD_MEMBER_OVER_LIMIT_COUNT);
    Visit theirs = visit.For(applicant);
    BeginMembership(theirs, guild);
    return Tell<AllowJoinGuildRes>(visit, applicant, Ref_PushData::ACCEPT_GUILD_NOTICE);
}

RejectJoinGuildRes RejectJoinGuild(Visit& visit, const RejectJoinGuildReq& req) {
    PlayerState& applicant = RequireApplicant(visit, req.playerId);
    Visit theirs = visit.For(applicant);
    std::erase(RequireOwnGuild(visit).applicantIds, req.playerId);
    WithdrawApplication(theirs, State::reject);
    return Tell<RejectJoinGuildRes>(visit, applicant, Ref_PushData::REFUSE_GUILD_NOTICE);
}

// Members

PlayerState& RequireMember(Visit& visit, const Text& playerId) {
    RefuseUnless(RequireOwnGuild(visit).memberIds.Contains(playerId), GUILD_MEMBER_NOT_BELONG);
    return RequirePlayer(visit, playerId);
}

// Writes the member's type and position into their own record, which their next login reports.
GuildMember& RecordPosition(Visit& visit, const PlayerState& master, PlayerState& member) {
    Visit theirs = visit.For(member);
    const GuildMember now = DescribeGuildMember(visit, master, member.playerId);
    GuildMember& record = MembershipOf(theirs);
    record.type = now.type;
    record.position = now.position;
    visit.players.MarkChanged(member);
    return record;
}

KickOutGuildMemberRes RemoveMember(Visit& visit, const KickOutGuildMemberReq& req) {
    PlayerState& member = RequireMember(visit, req.playerId);
    Visit theirs = visit.For(member);
    EndMembership(theirs, State::kickout);
    // A game that runs leaves the hall by itself, made-up members don't.
    if (!visit.server.IsConnected(member.playerId)) visit.server.channels.LeaveAll(member.playerId);
    return Tell<KickOutGuildMemberRes>(visit, member, Ref_PushData::EXCEPT_GUILD_NOTICE);
}

// Appoints an editor, or dismisses them. A guild has one at a time.
SetEditorRes SetEditor(Visit& visit, const SetEditorReq& req) {
    Require(req.isSet == 0 || req.isSet == 1);
    PlayerState& member = RequireMember(visit, req.playerId);
    GuildHall& guild = RequireOwnGuild(visit);
    const Text former = guild.editorId;
    if (req.isSet == 1)
        guild.editorId = req.playerId;
    else if (former == req.playerId)
        guild.editorId = "";
    RecordPosition(visit, visit.player, member);
    if (!former.empty() && former != req.playerId) RecordPosition(visit, visit.player, RequirePlayer(visit, former));
    SetEditorRes res;
    res.guildMembers = DescribeGuildMembers(visit, visit.player);
    return res;
}

// Hands the guild over. It moves into the file of its new master, who is told now, or at the next visit to the hall.
TransferGuildMasterRes TransferMaster(Visit& visit, const TransferGuildMasterReq& req) {
    PlayerState& next = RequireMember(visit, req.playerId);
    GuildHall& guild = next.Own<GuildHall>();
    guild = std::exchange(RequireOwnGuild(visit), GuildHall());
    guild.hasChangedHands = true;
    std::ranges::replace(guild.memberIds, req.playerId, visit.player.playerId);
    if (guild.editorId == req.playerId) guild.editorId = "";
    RecordPosition(visit, next, next).changedMaster = true;
    visit.players.MarkChanged(next);
    AddGuildNotice(visit, next.playerId, Ref_PushData::TRANSFER_GUILDMASTER_NOTICE, next);
    GuildMember& former = RecordPosition(visit, next, visit.player);
    former.changedMaster = false;  // still set if the former master was never told of leading the guild
    TransferGuildMasterRes res;
    res.guildMember = former;
    return res;
}

ConfirmChangedMasterRes ConfirmMaster(Visit& visit, const ConfirmChangedMasterReq&) {
    RequireOwnGuild(visit);
    MembershipOf(visit).changedMaster = false;
    return {};
}

// What the guild says of itself

ChangeRecuritmentRes ChangeRecruitment(Visit& visit, const ChangeRecuritmentReq& req) {
    Require(req.recuritment == 0 || req.recuritment == 1);
    ChangeRecuritmentRes res;
    res.result = RequireOwnGuild(visit).isRecruiting = req.recuritment == 1;
    return res;
}

ChangeGuildInfoRes ChangeMessage(Visit& visit, const ChangeGuildInfoReq& req) {
    RequireText(req.desc, size_t(VtServerConstants().GUILD_REVIEW_MAX_LENGTH()));
    RequireOwnGuild(visit).message = req.desc;
    ChangeGuildInfoRes res;
    res.guildProfile = DescribeGuild(visit, visit.player);
    return res;
}

// Leaving

LeaveGuildRes LeaveGuild(Visit& visit, const LeaveGuildReq&) {
    RefuseUnless(RequireGuildMaster(visit).playerId != visit.player.playerId, GUILD_MEMBER_INVALID_AUTHORITY);
    LeaveGuildRes res;
    res.userGuildMember = EndMembership(visit, State::alone);
    return res;
}

DisbandGuildRes Disband(Visit& visit, const DisbandGuildReq&) {
    GuildHall& guild = RequireOwnGuild(visit);
    RefuseUnless(guild.memberIds.empty(), GUILD_MEMBER_NOT_ALONE);
    for (const Text& playerId : List<Text>(guild.applicantIds)) {
        RejectJoinGuildReq no;
        no.playerId = playerId;
        RejectJoinGuild(visit, no);
    }
    DisbandGuildRes res;
    res.guildName = guild.name;
    res.userContribution = MembershipOf(visit).userContribution;
    res.guildMember = EndMembership(visit, State::alone);
    guild = GuildHall();
    return res;
}

RecoverContributionRes RecoverContribution(Visit& visit, const RecoverContributionReq& req) {
    GuildMember& member = MembershipOf(visit);
    RefuseUnless(member.state != int32_t(State::belong), GUILD_ALREADY_JOINED);
    if (req.yesOrNo) {
        RefuseUnless(member.missedContribution > 0, GUILD_MEMBER_CONTRIBUTION_ZERO);
        Charge(*InfoOf(visit).gameData, Ref_PriceType::CASH, VtServerConstants().Recover_Contribution_Pay());
        member.missedContribution = 0;
    }
    GiveUpContribution(visit);
    if (member.state == int32_t(State::kickout)) member.state = int32_t(State::alone);
    RecoverContributionRes res;
    res.userGuildMember = member;
    res.userMoney = GetMoney(*InfoOf(visit).gameData);
    return res;
}

const Rules rules{GetApplicants, AllowJoinGuild,    RejectJoinGuild, RemoveMember, SetEditor, TransferMaster,
                  ConfirmMaster, ChangeRecruitment, ChangeMessage,   LeaveGuild,   Disband,   RecoverContribution};

}  // namespace
