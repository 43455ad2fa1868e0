// A player's account: its nickname, its making, the platform's ids, and its end.
#include "core/VtServerConstants.h"
#include "engine/base/Utf16.h"
#include "standin/game/NewPlayer.h"
#include "standin/game/PlayerState.h"
#include "standin/game/Rules.h"

namespace {

// Words for trying out what a refused nickname looks like.
constexpr std::string_view bannedWords[] = {"admin", "운영자"};

// Counts UTF-16 units, not bytes, so a Korean syllable counts as 1 although it takes 3 bytes in
// UTF-8. Both limits are themselves allowed.
bool IsWellFormed(const std::string& nickname) {
    static const VtServerConstants constants;
    size_t length = Utf16Length(nickname);
    return length >= size_t(constants.NICK_MIN_COUNT()) && length <= size_t(constants.NICK_MAX_COUNT()) &&
           nickname.find(' ') == std::string::npos;
}

// The comparison is exact, so names that differ only in case are different names. The visiting
// player is skipped by address, so their own nickname doesn't count as taken.
bool IsTaken(const Visit& visit, const std::string& nickname) {
    for (const auto& [playerId, player] : visit.players.All())
        if (&player != &visit.player && player.info && player.info->profile &&
            player.info->profile->nickname == nickname)
            return true;
    return false;
}

// Reports a bad nickname in the reply instead of throwing, because the game also needs the banned
// word. A banned word replaces an earlier INVALID_NICKNAME. "admin" gives the WHOLE code, and
// "admin1" gives the PARTIAL one.
CheckNicknameRes CheckNickname(Visit&, const CheckNicknameReq& req) {
    CheckNicknameRes res;
    res.nickname = req.nickname;
    if (!IsWellFormed(req.nickname)) res.errorCode = int32_t(Ref_CmdResult::INVALID_NICKNAME);
    for (std::string_view word : bannedWords) {
        if (req.nickname.find(word) == std::string::npos) continue;
        res.errorCode = int32_t(req.nickname == word ? Ref_CmdResult::NICKNAME_BANNED_WORD_WHOLE
                                                     : Ref_CmdResult::NICKNAME_BANNED_WORD_PARTIAL);
        res.bannedWord = word;
    }
    return res;
}

// Whether somebody else has the nickname is only told here.
CreateUserRes CreateUser(Visit& visit, const CreateUserReq& req) {
    if (!IsWellFormed(req.nickname)) throw Refusal{Ref_CmdResult::INVALID_NICKNAME};
    if (IsTaken(visit, req.nickname)) throw Refusal{Ref_CmdResult::DUP_USER_NICKNAME};
    // A player who already has an account keeps it unchanged, and the request still succeeds. A
    // repeated request therefore can't reset the player's progress.
    if (!visit.player.info) MakeNewPlayer(visit, req);
    return {};
}

// Linking and updating share this function. It overwrites all the ids, so repeating a request
// leaves the same state.
void SetOrrinIds(Visit& visit, int64_t userId, int64_t serviceUserId, const Text& uuid) {
    if (!visit.player.info) throw Refusal{Ref_CmdResult::UNKNOWN_USER};
    visit.player.info->profile.Make().orrinUser = true;
    UserOrrinIds& ids = visit.player.info->userOrrinIds.Make();
    ids.playerId = visit.player.playerId;
    ids.userId = userId;
    ids.serviceUserId = serviceUserId;
    ids.uuid = uuid;
}

LinkOrrinAccountRes LinkOrrinAccount(Visit& visit, const LinkOrrinAccountReq& req) {
    SetOrrinIds(visit, req.orrinUserId, req.orrinServiceUserId, req.orrinUUID);
    return {};
}

UpdateOrrinAccountRes UpdateOrrinAccount(Visit& visit, const UpdateOrrinAccountReq& req) {
    SetOrrinIds(visit, req.orrinUserId, req.orrinServiceUserId, req.orrinUUID);
    return {};
}

// The player is leaving for good: the next login finds nobody.
LeaveMustDoRes LeaveMustDo(Visit& visit, const LeaveMustDoReq&) {
    PlayerState nobody;
    nobody.playerId = visit.player.playerId;
    // Only the id survives. Without info, the old nickname is free again for IsTaken, and
    // CreateUser can make a new player under the same id.
    visit.player = nobody;
    return {};
}

const Rules rules{CheckNickname, CreateUser, LinkOrrinAccount, UpdateOrrinAccount, LeaveMustDo};

}  // namespace
