// Handles the requests of guild masters, and lets members leave. Only the master may answer applicants, appoint an
// editor, remove members, hand the guild over, and change its message.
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

// Gives the guild that the player leads. The record lies in the master's own state, so the
// returned reference points into context.player. The handlers below call this for the authority
// check as much as for the data.
GuildHall& RequireOwnGuild(RequestContext& context) { return RequireGuildOfMaster(context).Own<GuildHall>(); }

// Applicants

GetJoinGuildUsersRes GetApplicants(RequestContext& context, const GetJoinGuildUsersReq&) {
    GetJoinGuildUsersRes res;
    res.requestJoinGuildMemberList = List<GuildMember>::Empty();
    for (const Text& playerId : RequireOwnGuild(context).applicantIds)
        res.requestJoinGuildMemberList.push_back(DescribeGuildMember(context, context.player, playerId));
    return res;
}

// The check against the list of applicants comes first, so a master can't use the handlers below
// on players who never applied or who have taken back their application.
PlayerState& RequireApplicant(RequestContext& context, const Text& playerId) {
    RefuseUnless(RequireOwnGuild(context).applicantIds.Contains(playerId), GUILD_MEMBER_NOT_REQUESTJOIN);
    return RequirePlayer(context, playerId);
}

// Saves a decision about another player, and tells that player.
template <class Reply>
Reply Tell(RequestContext& context, PlayerState& other, Ref_PushData notice) {
    // The request belongs to the master, so the changes to the other player's record have to be
    // reported separately.
    context.players.MarkChanged(other);
    AddGuildNotice(context, other.playerId, notice, context.player);
    Reply res;
    res.guildMember = DescribeGuildMember(context, context.player, other.playerId);
    return res;
}

AllowJoinGuildRes AllowJoinGuild(RequestContext& context, const AllowJoinGuildReq& req) {
    PlayerState& applicant = RequireApplicant(context, req.playerId);
    GuildHall& guild = RequireOwnGuild(context);
    // Checked again although TryJoinGuild has checked it: other applicants may have taken the last
    // places since this one applied.
    RefuseUnless(!IsGuildFull(guild), GUILD_MEMBER_OVER_LIMIT_COUNT);
    // The functions for memberships act on the player of their context. With the master's context,
    // BeginMembership would change the master's record instead of the applicant's.
    RequestContext theirs = context.For(applicant);
    BeginMembership(theirs, guild);
    return Tell<AllowJoinGuildRes>(context, applicant, Ref_PushData::ACCEPT_GUILD_NOTICE);
}

RejectJoinGuildRes RejectJoinGuild(RequestContext& context, const RejectJoinGuildReq& req) {
    PlayerState& applicant = RequireApplicant(context, req.playerId);
    RequestContext theirs = context.For(applicant);
    // An application is stored twice, in the guild's list and in the applicant's record, and both
    // must go. The applicant's state becomes reject and stays so until ConfirmReject sets it back
    // to alone, or until they apply again.
    std::erase(RequireOwnGuild(context).applicantIds, req.playerId);
    WithdrawApplication(theirs, State::reject);
    return Tell<RejectJoinGuildRes>(context, applicant, Ref_PushData::REFUSE_GUILD_NOTICE);
}

// Members

PlayerState& RequireMember(RequestContext& context, const Text& playerId) {
    // The master isn't in memberIds. This check therefore also keeps masters from removing
    // themselves, making themselves editor or handing the guild to themselves.
    RefuseUnless(RequireOwnGuild(context).memberIds.Contains(playerId), GUILD_MEMBER_NOT_BELONG);
    return RequirePlayer(context, playerId);
}

// Stores a member's type and position in the member's record. The next login sends this record to the member's game.
GuildMember& RecordPosition(RequestContext& context, const PlayerState& master, PlayerState& member) {
    RequestContext theirs = context.For(member);
    // Type and position are worked out from the guild as it is now. Callers must change the guild
    // first and call this afterwards, or the old position is stored again.
    const GuildMember now = DescribeGuildMember(context, master, member.playerId);
    GuildMember& record = MembershipOf(theirs);
    record.type = now.type;
    record.position = now.position;
    context.players.MarkChanged(member);
    return record;
}

KickOutGuildMemberRes RemoveMember(RequestContext& context, const KickOutGuildMemberReq& req) {
    PlayerState& member = RequireMember(context, req.playerId);
    RequestContext theirs = context.For(member);
    // The state kickout stays in the member's record until RecoverContribution turns it into
    // alone.
    EndMembership(theirs, State::kickout);
    // If the member's game is connected, it leaves the guild hall by itself.
    if (!context.server.IsConnected(member.playerId)) context.server.channels.LeaveAll(member.playerId);
    return Tell<KickOutGuildMemberRes>(context, member, Ref_PushData::EXCEPT_GUILD_NOTICE);
}

// Appoints or dismisses the guild's editor. Only the editor and the master may furnish the hall.
SetEditorRes SetEditor(RequestContext& context, const SetEditorReq& req) {
    Require(req.isSet == 0 || req.isSet == 1);
    PlayerState& member = RequireMember(context, req.playerId);
    GuildHall& guild = RequireOwnGuild(context);
    // A copy and not a reference, because guild.editorId may be overwritten below while the former
    // editor's id is still needed.
    const Text former = guild.editorId;
    if (req.isSet == 1)
        guild.editorId = req.playerId;
    else if (former == req.playerId)
        guild.editorId = "";
    // Up to two records change. If A is the editor and B is appointed, editorId becomes B, B's
    // record is written here, and A's below. If the master dismisses B while A is the editor,
    // editorId stays A and both records just get their present positions again.
    RecordPosition(context, context.player, member);
    if (!former.empty() && former != req.playerId)
        RecordPosition(context, context.player, RequirePlayer(context, former));
    SetEditorRes res;
    res.guildMembers = DescribeGuildMembers(context, context.player);
    return res;
}

// Makes another member the guild's master. The guild's record moves into the new master's file.
TransferGuildMasterRes TransferMaster(RequestContext& context, const TransferGuildMasterReq& req) {
    // Must come before the exchange below, because afterwards the player has no guild in which to
    // look up the member.
    PlayerState& next = RequireMember(context, req.playerId);
    GuildHall& guild = next.Own<GuildHall>();
    // Moves the whole guild into the new master's state and leaves an empty GuildHall with the
    // former master, so that the guild never has two records.
    guild = std::exchange(RequireOwnGuild(context), GuildHall());
    guild.hasChangedHands = true;
    // The two players swap places. If A leads the members B and C and hands over to B, the list
    // {B, C} becomes {A, C}, and B is no longer in it, as befits a master.
    std::ranges::replace(guild.memberIds, req.playerId, context.player.playerId);
    if (guild.editorId == req.playerId) guild.editorId = "";
    // Called only after the guild has its new lists, and with the new master as the guild's
    // master. The flag changedMaster stays set until the new master sends ConfirmMaster.
    RecordPosition(context, next, next).changedMaster = true;
    context.players.MarkChanged(next);
    AddGuildNotice(context, next.playerId, Ref_PushData::TRANSFER_GUILDMASTER_NOTICE, next);
    GuildMember& former = RecordPosition(context, next, context.player);
    former.changedMaster = false;  // was still true if the former master never confirmed their own promotion
    TransferGuildMasterRes res;
    res.guildMember = former;
    return res;
}

ConfirmChangedMasterRes ConfirmMaster(RequestContext& context, const ConfirmChangedMasterReq&) {
    RequireOwnGuild(context);
    MembershipOf(context).changedMaster = false;
    return {};
}

// The guild's profile

ChangeRecuritmentRes ChangeRecruitment(RequestContext& context, const ChangeRecuritmentReq& req) {
    Require(req.recuritment == 0 || req.recuritment == 1);
    ChangeRecuritmentRes res;
    // The comparison is made first; its result is stored in the guild and then copied into the
    // reply.
    res.result = RequireOwnGuild(context).isRecruiting = req.recuritment == 1;
    return res;
}

ChangeGuildInfoRes ChangeMessage(RequestContext& context, const ChangeGuildInfoReq& req) {
    RequireText(req.desc, size_t(VtServerConstants().GUILD_REVIEW_MAX_LENGTH()));
    RequireOwnGuild(context).message = req.desc;
    ChangeGuildInfoRes res;
    res.guildProfile = DescribeGuild(context, context.player);
    return res;
}

// Leaving

LeaveGuildRes LeaveGuild(RequestContext& context, const LeaveGuildReq&) {
    // A master can't simply leave, since the guild's record lies in their state. They have to hand
    // the guild over or disband it.
    RefuseUnless(RequireGuildMaster(context).playerId != context.player.playerId, GUILD_MEMBER_INVALID_AUTHORITY);
    LeaveGuildRes res;
    res.userGuildMember = EndMembership(context, State::alone);
    return res;
}

DisbandGuildRes Disband(RequestContext& context, const DisbandGuildReq&) {
    GuildHall& guild = RequireOwnGuild(context);
    // The master isn't counted in memberIds, so an empty list means that the master is the last
    // one left.
    RefuseUnless(guild.memberIds.empty(), GUILD_MEMBER_NOT_ALONE);
    // Loops over a copy, because RejectJoinGuild erases each applicant from the guild's own list,
    // which would break a loop over that list. This must happen while the guild still exists,
    // since RejectJoinGuild looks it up again.
    for (const Text& playerId : List<Text>(guild.applicantIds)) {
        RejectJoinGuildReq no;
        no.playerId = playerId;
        RejectJoinGuild(context, no);
    }
    DisbandGuildRes res;
    // The name and the contribution are read before the membership ends and the guild's record is
    // cleared, so the reply shows the last values.
    res.guildName = guild.name;
    res.userContribution = MembershipOf(context).userContribution;
    res.guildMember = EndMembership(context, State::alone);
    guild = GuildHall();
    return res;
}

RecoverContributionRes RecoverContribution(RequestContext& context, const RecoverContributionReq& req) {
    GuildMember& member = MembershipOf(context);
    // This is for players outside a guild, who either pay to get back their missed contribution or
    // give it up.
    RefuseUnless(member.state != int32_t(State::belong), GUILD_ALREADY_JOINED);
    if (req.yesOrNo) {
        RefuseUnless(member.missedContribution > 0, GUILD_MEMBER_CONTRIBUTION_ZERO);
        Charge(*InfoOf(context).gameData, Ref_PriceType::CASH, VtServerConstants().Recover_Contribution_Pay());
        // Cleared only after the payment, so if Charge refuses, the missed contribution is still
        // there for another try. GiveUpContribution below runs in both cases, but after a payment
        // it finds nothing missed.
        member.missedContribution = 0;
    }
    GiveUpContribution(context);
    // The decision also settles a removal from a guild. Other states, such as an open application,
    // stay as they are.
    if (member.state == int32_t(State::kickout)) member.state = int32_t(State::alone);
    RecoverContributionRes res;
    res.userGuildMember = member;
    res.userMoney = GetMoney(*InfoOf(context).gameData);
    return res;
}

const Rules rules{GetApplicants, AllowJoinGuild,    RejectJoinGuild, RemoveMember, SetEditor, TransferMaster,
                  ConfirmMaster, ChangeRecruitment, ChangeMessage,   LeaveGuild,   Disband,   RecoverContribution};

}  // namespace
