// Creates and deletes players' accounts, changes nicknames, and stores the platform's ids.
#include "core/settings/VtServerConstants.h"
#include "core/text/VtUtilText.h"
#include "data/rules/Discount.h"
#include "data/rules/KnownItems.h"
#include "engine/base/Utf16.h"
#include "generated/data/DBC_CharChangeData.h"
#include "generated/data/DBC_CharData.h"
#include "generated/data/DBC_CharPartData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Type_CharChangeSetType.h"
#include "generated/enums/Type_CharPartType.h"
#include "generated/enums/Type_FarmType.h"
#include "generated/net/field.h"
#include "generated/net/guild.h"
#include "generated/net/player.h"
#include "generated/net/profile.h"
#include "generated/net/session.h"
#include "standin/game/BannedWords.h"
#include "standin/game/Checks.h"
#include "standin/game/people/Friends.h"
#include "standin/game/people/GuildHall.h"
#include "standin/game/people/GuildMembership.h"
#include "standin/game/people/Neighbours.h"
#include "standin/game/people/Posts.h"
#include "standin/game/people/SecondVillage.h"
#include "standin/game/player/Accounts.h"
#include "standin/game/player/PlayerState.h"
#include "standin/game/player/Wallet.h"
#include "standin/game/Rules.h"
#include "standin/game/StandInGameServer.h"

namespace {

bool IsWellFormed(const std::string& nickname) {
    static const VtServerConstants constants;
    size_t length = Utf16Length(nickname);
    return length >= size_t(constants.NICK_MIN_COUNT()) && length <= size_t(constants.NICK_MAX_COUNT()) &&
           VtUtil::HasOnlyNameLetters(nickname);
}

bool IsTaken(const RequestContext& context, const std::string& nickname) {
    return std::ranges::any_of(ListPlayerIds(context), [&](const Text& playerId) {
        const std::optional<UserProfile> profile = FindProfile(context, playerId);
        return playerId != context.player.playerId && profile && profile->nickname == nickname;
    });
}

bool IsPartOf(int32_t characterId, Type_CharPartType type, int32_t partId) {
    const Row<DBC_CharPartData> part = DBC_CharPartData::GetData(partId, false);
    return part && part->CharPartType == type && int32_t(part->ReqBodyType) == characterId;
}

// Whether a new player may choose these looks. If the tables are missing, all looks are allowed.
bool CanBeChosen(const CreateUserReq& looks) {
    using enum Type_CharPartType;
    if (DBC_CharData::GetAll().empty()) return true;
    const int32_t body = looks.characterId;
    return IsPartOf(body, EYECOLOR, looks.eyeColorId) && IsPartOf(body, HAIRSKIN, looks.hairSkinId) &&
           IsPartOf(body, HAIRCOLOR, looks.hairColorId) && IsPartOf(body, CLOTHESSKIN, looks.clothSkinId) &&
           IsPartOf(body, BODYCOLOR, looks.bodyColorId) && IsPartOf(body, FACESKIN, looks.faceSkinId) &&
           looks.starTree >= VtNetConstants::StarTree_Red && looks.starTree <= VtNetConstants::StarTree_Green;
}

CheckNicknameRes CheckNickname(RequestContext&, const CheckNicknameReq& req) {
    Require(!req.nickname.IsNone());
    CheckNicknameRes res;
    res.nickname = req.nickname;
    if (!IsWellFormed(req.nickname)) res.errorCode = int32_t(Ref_CmdResult::INVALID_NICKNAME);
    HasBannedWord(req.nickname, res);
    return res;
}

// Ripens a new player's trees for the first harvest. The star tree and wild plants keep their normal times.
void RipenFirstHarvest(RequestContext& context, int32_t starTree) {
    for (UserFieldObject& object : context.player.fields->velmoraFieldObjects) {
        const Row<DBC_ItemData> item = DBC_ItemData::GetData(object.itemId, false);
        if (!item || item->FarmType == Type_FarmType::COLLECTTYPE || object.itemId == starTree) continue;
        object.seedTime -= object.harvestTime - object.seedTime;
        object.harvestTime = std::min(object.harvestTime, context.now.ToUnixMilliseconds());
    }
}

// Makes the player's account. Unlike CheckNickname, this also refuses a nickname that another player has.
CreateUserRes CreateUser(RequestContext& context, const CreateUserReq& req) {
    CheckNicknameReq check;
    check.nickname = req.nickname;
    if (const int32_t error = CheckNickname(context, check).errorCode) throw Refusal{Ref_CmdResult(error)};
    Require(CanBeChosen(req));
    if (IsTaken(context, req.nickname)) throw Refusal{Ref_CmdResult::DUP_USER_NICKNAME};
    if (context.player.info) return {};
    MakeNewPlayer(context, req);
    RipenFirstHarvest(context, req.starTree);
    return {};
}

// Changes the nickname. If the name is refused or too expensive, the request still succeeds, and the reply's errorCode
// says why. The player's present name counts as taken.
ChangeNicknameRes ChangeNickname(RequestContext& context, const ChangeNicknameReq& req) {
    UserInfo& info = InfoOf(context);
    const Row<DBC_CharChangeData> row =
        DBC_CharChangeData::GetData(int32_t(Type_CharChangeSetType::CHANGENICKNAME), false);
    if (!row) throw Refusal{Ref_CmdResult::NIMBO_NOTEXISTDATA};
    const int32_t price = NicknamePrice(row->BuyPriceValue, row->IsSale ? row->SaleValue : 0);
    UserProfile& profile = info.profile.Make();
    UserGameData& data = *info.gameData;

    CheckNicknameReq check;
    check.nickname = req.nickname;
    const CheckNicknameRes checked = CheckNickname(context, check);
    ChangeNicknameRes res;
    res.bannedWord = checked.bannedWord;
    if (checked.errorCode != 0)
        res.errorCode = checked.errorCode;
    else if (req.nickname == profile.nickname || IsTaken(context, req.nickname))
        res.errorCode = int32_t(Ref_CmdResult::DUP_USER_NICKNAME);
    else if (!Pay(data, row->BuyPriceType, price))
        res.errorCode = int32_t(Ref_CmdResult::NOT_ENOUGH_PRICE);
    else
        profile.nickname = req.nickname;
    res.money = GetMoney(data);
    return res;
}

void SetOrrinIds(RequestContext& context, int64_t userId, int64_t serviceUserId, const Text& uuid) {
    Require(userId >= 0 && serviceUserId >= 0);
    InfoOf(context).profile.Make().orrinUser = true;
    UserOrrinIds& ids = context.player.info->userOrrinIds.Make();
    ids.playerId = context.player.playerId;
    ids.userId = userId;
    ids.serviceUserId = serviceUserId;
    ids.uuid = uuid;
}

LinkOrrinAccountRes LinkOrrinAccount(RequestContext& context, const LinkOrrinAccountReq& req) {
    SetOrrinIds(context, req.orrinUserId, req.orrinServiceUserId, req.orrinUUID);
    return {};
}

UpdateOrrinAccountRes UpdateOrrinAccount(RequestContext& context, const UpdateOrrinAccountReq& req) {
    SetOrrinIds(context, req.orrinUserId, req.orrinServiceUserId, req.orrinUUID);
    return {};
}

// Takes the player out of the guild. A guild's leader first passes the leadership to another member.
void LeaveGuild(RequestContext& context) {
    const Text& me = context.player.playerId;
    const PlayerState* master = FindGuildMaster(context);
    if (!master) return WithdrawApplication(context, GuildMember::UserGuildState::alone);
    if (master == &context.player) {
        const GuildHall& guild = master->Own<GuildHall>();
        if (guild.memberIds.empty()) return void(context.server.Act(me, DisbandGuildReq()));
        TransferGuildMasterReq next;
        next.playerId = guild.editorId.empty() ? guild.memberIds.front() : guild.editorId;
        context.server.Act(me, next);
    }
    context.server.Act(me, LeaveGuildReq());
}

// Removes the player's posts and comments, and all entries in the player's guest book. Otherwise, these texts would
// belong to the next account with the same id.
void RemoveWritings(RequestContext& context) {
    const Text& me = context.player.playerId;
    Posts& posts = context.server.posts;
    posts.Forget("timeline", me);
    for (const auto& [playerId, player] : context.players.All()) {
        posts.Forget("guestbook " + playerId, me);
        if (const Text& guildId = player.Own<GuildHall>().guildId; !guildId.empty())
            posts.Forget("board " + guildId, me);
    }
    if (!posts.At("guestbook " + me).posts.empty()) posts.Edit("guestbook " + me).posts.clear();
}

// Makes all followers unfollow the player. They couldn't do so later, because the game hides players who have deleted
// their accounts.
void RemoveFollowers(RequestContext& context) {
    const Text& me = context.player.playerId;
    for (const auto& [playerId, player] : context.players.All()) {
        if (!player.Own<FollowRecord>().followedIds.Contains(me)) continue;
        PlayerState& follower = context.players.Get(playerId);
        std::erase(follower.Own<FollowRecord>().followedIds, me);
        context.players.MarkChanged(follower);
    }
}

// The player's next account takes over the records of used coupons and other one-time gifts. Otherwise, a player could
// get the same gifts again by deleting the account.
void KeepUsedOffers(PlayerState& player, PlayerState& next) {
    player.StoreOwnRecords();
    for (const char* record : {"CouponRecord", "InvitationRecord", "SecondVillage"})
        if (player.features.Contains(record)) next.features[record] = player.features[record];
    if (player.info) NoteDeletedVillage(next);
}

// Deletes the player's account: the next login finds none.
LeaveMustDoRes LeaveMustDo(RequestContext& context, const LeaveMustDoReq&) {
    try {
        if (context.player.info) LeaveGuild(context);
    } catch (const Refusal&) {
        // The player can delete the account even if leaving the guild fails.
    }
    RemoveWritings(context);
    RemoveFollowers(context);
    PlayerState nobody;
    nobody.playerId = context.player.playerId;
    KeepUsedOffers(context.player, nobody);
    context.player = nobody;
    return {};
}

const StartsWith firstHarvest(Account::Settled, [](RequestContext& context) {
    RipenFirstHarvest(context, context.player.info->profile->starTree);
});
const Rules rules{CheckNickname, CreateUser, ChangeNickname, LinkOrrinAccount, UpdateOrrinAccount, LeaveMustDo};

}  // namespace
