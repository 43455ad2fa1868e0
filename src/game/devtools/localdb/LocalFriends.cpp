/*
 * Keeps the follow, block, favourite and visitor lists of local players, and builds the
 * VtFriendInfo views that the client shows. Views go through Describe, which reads the other
 * player's stored record and compares it with the user's own lists. Edits change two records:
 * EditFriend works on copies and takes them over only if the whole edit succeeds. Recommendations
 * and visitors expire at a daily reset, the heart and food logs after a few minutes. They are
 * renewed when next read, so many functions that look like plain reads can change the user they
 * are given.
 */
#include "game/devtools/localdb/LocalFriends.h"

#include "core/collections/VtUtilList.h"
#include "core/files/VtLocalFileDB.h"
#include "core/settings/VtServerConstants.h"
#include "core/time/VtTimeSystem.h"
#include "core/time/VtUtilTime.h"
#include "engine/base/Flags.h"
#include "game/devtools/localdb/LocalBoard.h"
#include "game/devtools/localserver/LocalUsers.h"
#include "generated/enums/eOtherRequestState.h"
#include "generated/enums/eRequestType.h"
#include "generated/net/dbprogress.h"
#include "generated/net/localaccount.h"
#include "net/VtNetConstants.h"
#include "net/VtNetRandom.h"

namespace LocalDB {

namespace {

constexpr std::chrono::minutes LogsLast{3};  // after this time, hearts and food can be taken from friends again
// The second limit decides who can be recommended: only players seen within the last three days.
constexpr std::chrono::days LatelyVisited{VtNetConstants::FRIEND_LATELY_VISIT_DAYS_VALUE}, StillPlays{3};

// Add and Remove return false if the list stays as it was, and the edits below rely on this to
// detect a change. They share a signature so that Follow can choose between them.
bool Add(List<Text>& list, const Text& id) { return VtUtil::AddItemToCollectionNoDuplicate(list, id); }
bool Remove(List<Text>& list, const Text& id) { return std::erase(list, id) > 0; }

// SetBlockFriend writes both lists, one in each player's record, so one record is enough to see
// blocks from either side.
bool IsBlockedEitherWay(const VtDBUser& user, const Text& id) {
    return user.Friend->BlockFriendIDList.Contains(id) || user.Friend->BlockMeFriendIDList.Contains(id);
}

// Despite the names, ToDay holds the time of the last clearing, and the logs are emptied once
// LogsLast has passed since then. The time isn't counted per entry: a heart taken two minutes
// after a clearing is forgotten about one minute later, at the next read.
void CheckDailyInit(VtDBFriend& friends) {
    if (friends.ToDay + LogsLast >= VtTimeSystem::Now()) return;
    friends.HeartAcquireInfoDic = friends.EatFoodInfoDic = Dict<Text, List<int64_t>>::Empty();
    friends.ToDay = VtTimeSystem::Now();
}

// VisitUpdateTime is the moment at which the current visitor list expires, not the time of its
// last change.
bool IsVisitDayOver(const VtDBFriend& friends) { return friends.VisitUpdateTime <= VtTimeSystem::UtcNow(); }

// Needs a mutable user, because reading the log can clear it. Hearts from one friend count by the
// number of objects they were taken from.
int32_t GetRemainHeartCount(VtDBUser& user, const Text& friendId) {
    return VtServerConstants::Get().DAILY_HEART_BALLOON_MAX_PER_FRIEND() -
           int32_t(GetAcquireHeartInfo(*user.Friend, friendId).size());
}

// Both players need a Profile and `user` needs a Friend record, while the other player's Friend,
// LevelInfo and Char may be missing.
VtFriendInfo Describe(VtDBUser& user, const VtDBUser& other, bool isRecommended) {
    const VtDBProfile& profile = *other.Profile;
    const Text& id = profile.UserID;
    const bool follows = user.Friend->FriendIDList.Contains(id);
    const bool isFollowed = other.Friend && other.Friend->FriendIDList.Contains(user.Profile->UserID);
    VtFriendInfo info;
    info.UserId = id;
    info.StarTree = profile.StarTreeID;
    info.NickName = profile.NickName;
    info.Level = other.LevelInfo ? other.LevelInfo->UserLevel : 1;
    info.MainProfileURLIdx = profile.MainProfileUrlIdx;
    info.ProfileURL = profile.ProfileUrl;
    info.Profile2URL = profile.Profile2Url;
    info.Profile3URL = profile.Profile3Url;
    info.Title = profile.Title;
    info.Birthday = profile.Birthday;
    info.ShowBirthday = profile.ShowBirthday;
    info.TodayMessage = profile.TodayMessage;
    info.Gender = profile.Gender;
    // The state is a sum of two bits: 0 for no link, 1 if only `user` follows, 2 if only the other
    // player does, and 3 if both do.
    info.FollowState = VtFriendInfo_eFollowState(int32_t(follows) + 2 * int32_t(isFollowed));
    info.IsRecommand = isRecommended;
    info.IsFavorite = user.Friend->FavoriteFriendIDList.Contains(id);
    info.IsFriend = follows;
    info.IsBlock = user.Friend->BlockFriendIDList.Contains(id);
    info.RemainHeartCount = GetRemainHeartCount(user, id);
    info.IsCanGetHeart = follows && info.RemainHeartCount > 0;
    info.IsLatelyVisit = profile.LastPlayTime + LatelyVisited >= VtTimeSystem::UtcNow();
    if (other.Char) info.FriendChar = *other.Char;
    info.Followers = profile.Followers;
    info.Following = profile.Following;
    // The stored count is left over from an earlier day if the other player's visit day has ended.
    // It is shown as 0 then, without changing that player's record.
    info.TodayVisited = other.Friend && IsVisitDayOver(*other.Friend) ? 0 : profile.TodayVisited;
    return info;
}

const VtDBUser* FindStored(const Text& id) {
    const VtDBUser* stored = LocalUsers()->GetDataAll().Find(id);
    return stored && stored->Profile ? stored : nullptr;
}

// Keeps the order of `ids` and skips those without a stored profile.
List<VtFriendInfo> Describe(VtDBUser& user, const List<Text>& ids, bool isRecommended = false) {
    auto all = List<VtFriendInfo>::Empty();
    for (const Text& id : ids)
        if (const VtDBUser* other = FindStored(id)) all.push_back(Describe(user, *other, isRecommended));
    return all;
}

// Finds the other players for whom `fits` returns true. Leaves out players who block `user` or whom `user` blocks.
template <class Fits>
std::vector<const VtDBUser*> FindPlayers(const VtDBUser& user, const Fits& fits) {
    std::vector<const VtDBUser*> found;
    // `fits` is tested last, so it can use the candidate's Profile without a null check.
    for (const auto& [id, other] : LocalUsers()->GetDataAll())
        if (other.Profile && other.Profile->UserID != user.Profile->UserID &&
            !IsBlockedEitherWay(user, other.Profile->UserID) && fits(other))
            found.push_back(&other);
    return found;
}

// Chooses the day's recommendations: one player of high rank and, only on some days, one who follows `user`.
void Recommend(VtDBUser& user) {
    VtDBFriend& friends = *user.Friend;
    friends.RecommandFriendIDList.clear();
    bool wantsFollower = VtNetRandom::CreateRandomNumber(0, 100) < VtNetConstants::FRIEND_FOLLOWERS_RECOMMAND_RATE;
    bool wantsRank = true;
    const Date since = VtTimeSystem::UtcNow() - StillPlays;
    // Goes through the players once, and the first match takes a place. Players whom `user`
    // already follows, or who haven't played lately, are left out.
    for (const VtDBUser* other : FindPlayers(user, [&](const VtDBUser& candidate) {
             return candidate.Profile->LastPlayTime > since &&
                    !friends.FriendIDList.Contains(candidate.Profile->UserID);
         })) {
        const bool isFollower = other->Friend && other->Friend->FriendIDList.Contains(user.Profile->UserID);
        // A follower goes for the follower's place while that is open, and otherwise for the rank
        // place. Thus a second follower can still be chosen, but only with a Rank within the
        // limit. `wanted` refers to the flag itself, so clearing it closes that place.
        bool& wanted = wantsFollower && isFollower ? wantsFollower : wantsRank;
        if (!wanted || (&wanted == &wantsRank && other->Profile->Rank > VtNetConstants::FRIEND_RANKER_TOP_LEVEL_VALUE))
            continue;
        wanted = false;
        friends.RecommandFriendIDList.push_back(other->Profile->UserID);
    }
    // The time is set even if nobody was found, so the list then stays empty until the next daily
    // reset in Korean time.
    friends.RecommandUpdateTime = VtUtil::GetNextDailyResetTime(eStandardTime::Kst);
}

// Today's visitors. On a new day, the list and the count start empty.
List<Text>& GetVisitIDList(VtDBUser& host) {
    // Changes the host's record when the day is over, so the host must be saved for the reset to
    // last.
    VtDBFriend& friends = *host.Friend;
    if (!IsVisitDayOver(friends)) return friends.VisitFriendIDList;
    friends.VisitFriendIDList.clear();
    host.Profile->TodayVisited = 0;
    friends.VisitUpdateTime = VtUtil::GetNextDailyResetTime(eStandardTime::Kst);
    return friends.VisitFriendIDList;
}

// Makes one player follow another, or stop following. False if that changes nothing.
bool Follow(VtDBUser& follower, VtDBUser& followed, bool isFollowing) {
    const Text& id = followed.Profile->UserID;
    // The list decides whether anything happens, so following twice can't count twice. The
    // counters of both players change together with it, and never fall below 0.
    if (!(isFollowing ? Add : Remove)(follower.Friend->FriendIDList, id)) return false;
    if (isFollowing) Remove(follower.Friend->RecommandFriendIDList, id);
    const int32_t change = isFollowing ? 1 : -1;
    follower.Profile->Following = std::max(0, follower.Profile->Following + change);
    followed.Profile->Followers = std::max(0, followed.Profile->Followers + change);
    return true;
}

// Ends the following in both directions. The results of Follow are ignored, because it is no error
// if one player didn't follow the other. If the block already exists, nothing else is touched.
bool SetBlockFriend(VtDBUser& user, VtDBUser& other) {
    if (!Add(user.Friend->BlockFriendIDList, other.Profile->UserID)) return false;
    Add(other.Friend->BlockMeFriendIDList, user.Profile->UserID);
    Remove(other.Friend->FavoriteFriendIDList, user.Profile->UserID);
    Follow(user, other, false);
    Follow(other, user, false);
    return true;
}

// Removes both halves of the block. Following that ended with the block is not restored.
bool ReleaseBlockFriend(VtDBUser& user, VtDBUser& other) {
    return Remove(user.Friend->BlockFriendIDList, other.Profile->UserID) &&
           Remove(other.Friend->BlockMeFriendIDList, user.Profile->UserID);
}

using Edit = REQ_PROFILE_EDIT_FRIEND_eEditState;

// Handles the flags in the order block, follow, favourite, so one edit can unblock a player and
// then follow them. Within a pair, the Add flag wins over the Remove flag. A failure can come
// after earlier steps have changed both records, so the caller must pass copies and drop them on
// false.
bool EditBoth(VtDBUser& user, VtDBUser& other, Edit edit, RES_PROFILE_EDIT_FRIEND& response) {
    const Text& id = other.Profile->UserID;
    if (HasFlag(edit, Edit::AddBlock)) {
        if (!SetBlockFriend(user, other)) return false;
    } else if (HasFlag(edit, Edit::RemoveBlock)) {
        if (!ReleaseBlockFriend(user, other)) return false;
    }
    if (HasFlag(edit, Edit::AddFriend)) {
        if (Follow(user, other, true)) {
            response.AddFriendInfo = Describe(user, other, false);
        } else {
            response.IsSuccess = false;                           // `user` already follows `other`
            if (!HasFlag(edit, Edit::RemoveBlock)) return false;  // returning false would undo the RemoveBlock
        }
    } else if (HasFlag(edit, Edit::RemoveFriend)) {
        if (!Follow(user, other, false)) return false;
    }
    if (HasFlag(edit, Edit::AddFavorite)) return Add(user.Friend->FavoriteFriendIDList, id);
    return !HasFlag(edit, Edit::RemoveFavorite) || Remove(user.Friend->FavoriteFriendIDList, id);
}

}  // namespace

bool EditFriend(VtDBUser& user, const Text& friendId, Edit edit, RES_PROFILE_EDIT_FRIEND& response) {
    // Players can't edit themselves: their own ID is treated like an unknown player.
    std::optional<VtDBUser> other =
        friendId == user.Profile->UserID ? std::nullopt : VtNetFunction::GetUserInfo(friendId, false);
    VtDBUser changed = user;
    if (!other || !EditBoth(changed, *other, edit, response)) return false;
    // `user` is replaced only now, after all steps have succeeded. The other player is saved last
    // for the same reason.
    user = std::move(changed);
    response.FriendNickName = other->Profile->NickName;
    VtNetFunction::SaveUserInfo(*other, false);
    return true;
}

std::optional<VtFriendInfo> GetFriendInfo(VtDBUser& user, const Text& friendId, bool isRecommended) {
    const VtDBUser* other = FindStored(friendId);
    return other ? std::optional(Describe(user, *other, isRecommended)) : std::nullopt;
}

// Recommended players come first. Recommend passes over players whom `user` follows, and Follow
// takes a newly followed one off the list, so the two parts don't overlap.
List<VtFriendInfo> GetFriendProfiles(VtDBUser& user, bool withRecommended) {
    auto all = withRecommended ? GetRecommandFriendInfo(user) : List<VtFriendInfo>::Empty();
    for (VtFriendInfo& info : Describe(user, user.Friend->FriendIDList)) all.push_back(std::move(info));
    return all;
}

List<VtFriendInfo> GetBlockFriendProfiles(VtDBUser& user) { return Describe(user, user.Friend->BlockFriendIDList); }

List<VtFriendInfo> GetRecommandFriendInfo(VtDBUser& user) {
    // Chooses new players at the first call after the reset, which changes `user`. Later calls on
    // the same day return the stored choice.
    if (user.Friend->RecommandUpdateTime <= VtTimeSystem::UtcNow()) Recommend(user);
    auto ids = List<Text>::Empty();
    // The user may have blocked a player after the choice was made, and blocking doesn't touch the
    // stored recommendations.
    for (const Text& id : user.Friend->RecommandFriendIDList)
        if (!user.Friend->BlockFriendIDList.Contains(id)) ids.push_back(id);
    return Describe(user, ids, true);
}

List<VtFriendInfo> GetVisitFriendInfo(VtDBUser& user) { return Describe(user, GetVisitIDList(user)); }

List<VtFriendInfo> GetMyVisitor(VtDBUser& user) { return GetSearchFriendProfiles(user, ""); }

// Matches the text at any position and respects upper and lower case: "min" finds "jasmine" but
// not "Mina".
List<VtFriendInfo> GetSearchFriendProfiles(VtDBUser& user, std::string_view nickname) {
    auto all = List<VtFriendInfo>::Empty();
    for (const VtDBUser* other : FindPlayers(user, [nickname](const VtDBUser& each) {
             return std::string_view(each.Profile->NickName).find(nickname) != std::string_view::npos;
         }))
        all.push_back(Describe(user, *other, false));
    return all;
}

// The whole nickname must match. If several players share it, the first one found is returned.
std::optional<VtFriendInfo> GetFriendProfile(VtDBUser& user, const Text& nickname) {
    const auto found = FindPlayers(user, [&](const VtDBUser& each) { return each.Profile->NickName == nickname; });
    return found.empty() ? std::nullopt : std::optional(Describe(user, *found.front(), false));
}

bool AddVisitID(const Text& hostId, const Text& visitorId) {
    std::optional<VtDBUser> host = VtNetFunction::GetUserInfo(hostId, false);
    if (!host) return false;
    // GetVisitIDList must run before the count goes up, because on a new day it sets the count to
    // 0 and would wipe out this visit. A visitor is listed once but counted at each visit: two
    // visits by one player give one entry and a count of 2.
    Add(GetVisitIDList(*host), visitorId);
    ++host->Profile->TodayVisited;
    VtNetFunction::SaveUserInfo(*host, false);
    return true;
}

// `log` selects the heart or the food log, so both share one implementation. Old entries are
// cleared before the lookup. The result is a copy, and is empty for a host without entries.
static List<int64_t> GetLog(VtDBFriend& friends, Dict<Text, List<int64_t>> VtDBFriend::* log, const Text& hostId) {
    CheckDailyInit(friends);
    const List<int64_t>* keys = (friends.*log).IsNone() ? nullptr : (friends.*log).Find(hostId);
    return keys ? *keys : List<int64_t>::Empty();
}

// Doesn't check the age of the log, so an old key still counts as a duplicate until GetLog clears
// it. Returns false for a key that is already there.
static bool AddToLog(VtDBFriend& friends, Dict<Text, List<int64_t>> VtDBFriend::* log, const Text& hostId,
                     int64_t key) {
    if ((friends.*log).IsNone()) friends.*log = Dict<Text, List<int64_t>>::Empty();
    List<int64_t>& keys = (friends.*log)[hostId];
    if (keys.Contains(key)) return false;
    keys.push_back(key);
    return true;
}

List<int64_t> GetAcquireHeartInfo(VtDBFriend& friends, const Text& hostId) {
    return GetLog(friends, &VtDBFriend::HeartAcquireInfoDic, hostId);
}
bool AddAcquireHeartInfo(VtDBFriend& friends, const Text& hostId, int64_t objectKey) {
    return AddToLog(friends, &VtDBFriend::HeartAcquireInfoDic, hostId, objectKey);
}
List<int64_t> GetEatFoodInfo(VtDBFriend& friends, const Text& hostId) {
    return GetLog(friends, &VtDBFriend::EatFoodInfoDic, hostId);
}
VtDBFriend_eEatFoodResult AddEatFoodInfo(VtDBFriend& friends, const Text& hostId, int64_t objectKey) {
    const bool isNew = AddToLog(friends, &VtDBFriend::EatFoodInfoDic, hostId, objectKey);
    return isNew ? VtDBFriend_eEatFoodResult::Success : VtDBFriend_eEatFoodResult::AlreadyEat;
}

std::vector<VtDBRequestItem> GetSearchFriendRequest(VtDBUser& user) {
    std::vector<VtDBRequestItem> open;
    for (const Text& id : user.Friend->FriendIDList) {
        const VtDBUser* other = FindStored(id);
        const VtDBRequestItem* request = other && other->Request ? FindMyRequestItem(*other->Request) : nullptr;
        // Skips players without a request, requests that are done, and those that `user` has
        // already finished or has on the board. The null test must come first, since the others
        // read the request.
        if (!request || request->RequestState == eOtherRequestState::AlreadyDone ||
            user.Request->EndFriendRequestKeys.Contains(request->UniqueKey) ||
            FindRequest(*user.Request, eRequestType::Friend, request->UniqueKey))
            continue;
        open.push_back(*request);
        // Only the copy becomes a Friend request, and the other player's stored request keeps its
        // type.
        open.back().RequestType = eRequestType::Friend;
    }
    return open;
}

}  // namespace LocalDB
