// Finding, founding and joining guilds, and information for their members.
#include "core/text/VtUtilText.h"
#include "data/rules/GuildTerms.h"
#include "engine/base/Random.h"
#include "engine/base/Utf16.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/enums/Ref_PushData.h"
#include "generated/enums/Ref_StepType.h"
#include "generated/net/guild.h"
#include "generated/net/player.h"
#include "standin/game/BannedWords.h"
#include "standin/game/Checks.h"
#include "standin/game/goals/Goals.h"
#include "standin/game/people/GuildMembership.h"
#include "standin/game/people/MadeUpGuilds.h"
#include "standin/game/people/Neighbours.h"
#include "standin/game/people/Notices.h"
#include "standin/game/player/PlayerState.h"
#include "standin/game/player/Wallet.h"
#include "standin/game/StandInGameServer.h"

namespace {

using enum Ref_CmdResult;
using State = GuildMember::UserGuildState;

constexpr size_t recommended = 6;  // the maximum number of guilds that one reply recommends

bool IsIn(RequestContext& context, State state) { return MembershipOf(context).state == int32_t(state); }

PlayerState& RequireGuild(RequestContext& context, const Text& guildId) {
    // A request without an id is malformed, whereas an unknown id can occur in normal play, for
    // example when the guild was disbanded after the game had listed it. Only the latter gets an
    // error code of its own.
    Require(!guildId.empty());
    PlayerState* master = FindGuildMaster(context, guildId);
    RefuseUnless(master != nullptr, GUILD_NOT_EXIST);
    return *master;
}

// Finding a guild

RecommendGuildRes RecommendGuild(RequestContext& context, const RecommendGuildReq&) {
    std::vector<PlayerState*> masters = ListGuildMasters(context);
    // Leaves out the player's own guild. For a player without one the search gives null, which
    // matches no master, and nothing is erased.
    std::erase(masters, FindGuildMaster(context));
    // The order is built from the least to the most important rule. The shuffle comes first, and
    // each stable partition then moves its guilds to the front without disturbing the order within
    // the groups. Swapping the two partitions would let language outrank the player's application.
    std::ranges::shuffle(masters, Random::Generator());
    std::ranges::stable_partition(masters, [](const PlayerState* master) {
        const GuildHall& guild = master->Own<GuildHall>();
        // A guild is judged by its message, or by its name if it has no message.
        return IsInOurLanguage(guild.message.empty() ? guild.name : guild.message);
    });
    // If the player has applied to a guild, this guild comes first, so that the player can take back the application.
    const Text& wanted = InfoOf(context).gameData->guildId;
    std::ranges::stable_partition(
        masters, [&](const PlayerState* master) { return master->Own<GuildHall>().guildId == wanted; });
    RecommendGuildRes res;
    res.guildBriefInfo = List<GuildProfile>::Empty();
    for (const PlayerState* master : masters)
        if (res.guildBriefInfo.size() < recommended) res.guildBriefInfo.push_back(DescribeGuild(context, *master));
    return res;
}

SearchGuildRes SearchGuild(RequestContext& context, const SearchGuildReq& req) {
    // Counted in UTF-16 units, as in CheckFounding, so every name that can be founded is also long
    // enough to be searched for. Unlike the recommendations, the results aren't limited in number.
    Require(Utf16Length(req.searchString) >= GuildTerms::ShortestName);
    SearchGuildRes res;
    res.guildBriefInfos = List<GuildProfile>::Empty();
    for (const PlayerState* master : ListGuildMasters(context))
        if (VtUtil::IsContainStringIgnoreCase(master->Own<GuildHall>().name, req.searchString))
            res.guildBriefInfos.push_back(DescribeGuild(context, *master));
    return res;
}

// CreateGuild founds a guild. If the name is refused or the player can't pay, the reply's errorCode says so. The
// request itself still succeeds.

int32_t CheckFounding(RequestContext& context, const Text& name, CreateGuildRes& res) {
    // Returns 0 if the guild may be founded, and otherwise the error code for the reply. A return
    // of 0 also means that the price has been paid.
    const size_t length = Utf16Length(name);
    if (length < GuildTerms::ShortestName || length > GuildTerms::LongestName || !VtUtil::HasOnlyNameLetters(name))
        return int32_t(INVALID_NICKNAME);
    // HasBannedWord fills in the reply itself, including the error code that is passed on here.
    if (HasBannedWord(name, res)) return res.errorCode;
    if (IsIn(context, State::belong)) return int32_t(GUILD_ALREADY_JOINED);
    if (!MayEnterGuild(context)) return int32_t(GUILD_MEMBER_RESTRICT_JOIN);
    for (const PlayerState* master : ListGuildMasters(context))
        if (master->Own<GuildHall>().name == name) return int32_t(GUILD_DUP_NAME);
    // Paying has to be the last check, because it takes the gold. A check after it could turn the
    // player down with the gold already gone.
    return Pay(*InfoOf(context).gameData, Ref_PriceType::GOLD, GuildTerms::FoundingPrice) ? 0
                                                                                          : int32_t(NOT_ENOUGH_PRICE);
}

CreateGuildRes CreateGuild(RequestContext& context, const CreateGuildReq& req) {
    Require(!req.name.IsNone());
    // A level that is too low refuses the whole request, unlike the checks in CheckFounding, whose
    // results go into the reply.
    RefuseUnless(InfoOf(context).gameData->level >= GuildTerms::FoundingLevel, OPEN_CONDITION_FAIL);
    CreateGuildRes res;
    res.errorCode = CheckFounding(context, req.name, res);
    if (res.errorCode != 0) return res;
    // CheckFounding turns away members of a guild but not applicants, so an application to another
    // guild may still be open. It is withdrawn before the new membership begins; otherwise that
    // guild's master could still accept the founder.
    WithdrawApplication(context, State::alone);
    GiveUpContribution(context);
    FoundGuild(context, req.name);
    Note(context, Ref_StepType::GET_GUILD);
    res.guildProfile = DescribeGuild(context, context.player);
    res.guildGameData = DescribeGuildProgress(context.player.Own<GuildHall>());
    res.guildMemberList = DescribeGuildMembers(context, context.player);
    res.userMoney = GetMoney(*InfoOf(context).gameData);
    return res;
}

// Joining a guild

// Asks the guild's master about an application. A master who is a real player gets a notice. A made-up master answers
// after a while.
void AwaitDecision(RequestContext& context, const PlayerState& master) {
    const Text& applicant = context.player.playerId;
    if (!IsMadeUp(master.playerId)) {
        AddGuildNotice(context, master.playerId, Ref_PushData::NEW_MEMBERREQUEST_NOTICE, master);
        return;
    }
    // A request sent at 12:00 is answered between 12:01 and 12:03.
    const Date time = context.now + std::chrono::seconds(Random::Range(60, 180));
    AllowJoinGuildReq yes;
    RejectJoinGuildReq no;
    yes.playerId = no.playerId = applicant;
    // The answer is sent as an ordinary request in the master's name and goes through the same
    // checks as a real master's. If the player has withdrawn the application by then,
    // RequireApplicant refuses the answer, and nothing happens to the player.
    IsWelcome(master.playerId, InfoOf(context).gameData->level) ? context.server.ActAt(time, master.playerId, yes)
                                                                : context.server.ActAt(time, master.playerId, no);
}

TryJoinGuildRes TryJoinGuild(RequestContext& context, const TryJoinGuildReq& req) {
    PlayerState& master = RequireGuild(context, req.guildId);
    GuildHall& guild = master.Own<GuildHall>();
    UserGameData& data = *InfoOf(context).gameData;
    RefuseUnless(data.level >= GuildTerms::EntryLevel, OPEN_CONDITION_FAIL);
    // Allows one application at a time, which also keeps a player from appearing twice in a
    // guild's list of applicants. A rejected player may apply again without confirming the
    // rejection.
    RefuseUnless(!FindGuildMaster(context) && !IsIn(context, State::requestJoin), GUILD_MEMBER_NOT_ALONE);
    RefuseUnless(MayEnterGuild(context), GUILD_MEMBER_RESTRICT_JOIN);
    RefuseUnless(guild.isRecruiting, GUILD_INVALID_RECRUITMENT);
    RefuseUnless(!IsGuildFull(guild), GUILD_MEMBER_OVER_LIMIT_COUNT);
    // All checks are done before this first change, so a refusal leaves both records untouched.
    // The application is then stored on both sides: here in the guild's list, and below as guildId
    // and state in the player's data. RecommendGuild finds the guild by that guildId.
    guild.applicantIds.push_back(context.player.playerId);
    // The list belongs to the master's state, not to that of the player who sent the request.
    context.players.MarkChanged(master);
    data.guildId = guild.guildId;
    MembershipOf(context).state = int32_t(State::requestJoin);
    AwaitDecision(context, master);
    TryJoinGuildRes res;
    res.guildId = guild.guildId;
    res.guildMember = MembershipOf(context);
    return res;
}

CancelJoinGuildRes CancelJoinGuild(RequestContext& context, const CancelJoinGuildReq&) {
    // Checked first, so that a player whose application was accepted just before they cancelled
    // learns that they have joined, and not merely that there is no application.
    RefuseUnless(!IsIn(context, State::belong), GUILD_ALREADY_JOINED);
    RefuseUnless(IsIn(context, State::requestJoin), GUILD_MEMBER_NOT_REQUESTJOIN);
    WithdrawApplication(context, State::alone);
    CancelJoinGuildRes res;
    res.guildMember = MembershipOf(context);
    return res;
}

ConfirmRejectJoinGuildRes ConfirmReject(RequestContext& context, const ConfirmRejectJoinGuildReq&) {
    // Ends what RejectJoinGuild began. Confirming twice is refused, since the state is alone after
    // the first time.
    RefuseUnless(IsIn(context, State::reject), GUILD_MEMBER_NOT_REJECT);
    MembershipOf(context).state = int32_t(State::alone);
    ConfirmRejectJoinGuildRes res;
    res.guildMember = MembershipOf(context);
    return res;
}

// Information for members

GetGuildInfoRes GetGuildInfo(RequestContext& context, const GetGuildInfoReq& req) {
    const PlayerState& master = RequireGuildMaster(context);
    // Members can ask only about their own guild. The id of another guild is refused, even if that
    // guild exists.
    RefuseUnless(master.Own<GuildHall>().guildId == req.guildId, GUILD_MEMBER_NOT_JOINED);
    GetGuildInfoRes res;
    res.guildProfile = DescribeGuild(context, master);
    res.guildGameData = DescribeGuildProgress(master.Own<GuildHall>());
    res.guildMembers = DescribeGuildMembers(context, master);
    return res;
}

GetGuildGameDataRes GetGuildGameData(RequestContext& context, const GetGuildGameDataReq&) {
    GetGuildGameDataRes res;
    res.guildGameData = DescribeGuildProgress(RequireGuildMaster(context).Own<GuildHall>());
    return res;
}

StackItemGetRes GetStock(RequestContext& context, const StackItemGetReq&) {
    const GuildHall& hall = RequireGuildMaster(context).Own<GuildHall>();
    StackItemGetRes res;
    res.data = List<GuildStackItem>::Empty();
    // Items whose count has dropped to zero may still have an entry in the stock, and are left out
    // of the reply.
    for (const auto& [itemId, count] : hall.stock)
        if (count > 0) res.data.push_back({.itemId = itemId, .count = count});
    res.mapdata = hall.objects;
    return res;
}

const Rules rules{RecommendGuild, SearchGuild,  CreateGuild,      TryJoinGuild, CancelJoinGuild,
                  ConfirmReject,  GetGuildInfo, GetGuildGameData, GetStock};

}  // namespace
