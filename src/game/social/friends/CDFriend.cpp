/*
 * Keeps the lists of followed, recommended and blocked players and of visitable NPCs, and answers
 * questions about them. Whole lists are replaced by the setters, while single edits go through
 * UpdateByEditNimboFriend, which hands each flag to a small function and then refreshes the
 * observed counts. Followed players are found by the id in their brief profile, so an entry
 * without one cannot be found.
 */
#include "game/social/friends/CDFriend.h"

#include "core/settings/VtServerConstants.h"
#include "engine/base/Flags.h"
#include "game/channel/VtChannelMgr.h"
#include "game/field/objects/ObjectManager.h"
#include "game/items/VtUIWindowItemInfo.h"
#include "game/player/CDUpdateTimer.h"
#include "game/server/IsLive.h"
#include "game/social/friends/NimboFriendInfo.h"
#include "generated/net/player.h"
#include "net/VtNetwork.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(CDFriend, Context, OBSERVED(IsExistFriend), OBSERVED(FriendCount), OBSERVED(FriendMaxCount),
         OBSERVED(IsFriendPromotion))

using RelationType = NimboSocialEntity::RelationType;

namespace {

Text BriefId(const NimboFriendInfo& info) { return info.briefProfile ? info.briefProfile->playerId : Text(""); }

// An empty id finds nothing. Without that check it would match the first entry that has no brief
// profile, because BriefId returns an empty text for it.
CDFriend::Friend FindById(const List<CDFriend::Friend>& friends, const std::string& playerId) {
    const auto found = std::ranges::find_if(friends, [&](const auto& one) { return BriefId(*one) == playerId; });
    return found != friends.end() && !playerId.empty() ? *found : nullptr;
}

List<CDFriend::Friend> MakeFriends(const List<FriendInfo>& records) {
    List<CDFriend::Friend> friends = List<CDFriend::Friend>::Empty();
    for (const FriendInfo& record : records) friends.push_back(std::make_shared<NimboFriendInfo>(record));
    return friends;
}

}  // namespace

CDFriend::CDFriend() = default;
CDFriend::~CDFriend() = default;

void CDFriend::SetNimboFriend(const List<FriendInfo>& friendInfos) {
    NimboFriends = MakeFriends(friendInfos);
    UpdateCounts();
    SetIsFriendPromotion(VtServerConstants::Get().WAKEUP_PROMOTION());
}

// Has to run after each change of the followed players, as the observed values do not follow the
// list by themselves. The live mode counts NimboFriends, the developer mode FriendIDList.
void CDFriend::UpdateCounts() {
    SetFriendCount(int32_t(IsLive() ? NimboFriends.size() : FriendIDList.size()));
    SetIsExistFriend(FriendCount() > 0);
    SetFriendMaxCount(VtServerConstants::Get().USER_FOLLOW_MAX());
}

void CDFriend::SetNpcFriends(const List<FriendInfo>& npcs) { NimboNpcFriends = MakeFriends(npcs); }

void CDFriend::SetRecommendFriends(const Box<FriendInfo>& recommended) {
    // Cleared before the checks, so an old recommendation also disappears when there is no new one
    // or the new one is rejected. The player's own id is rejected too.
    NimboRecommendFriends.clear();
    if (!recommended || !recommended->briefProfile) return;
    const auto info = std::make_shared<NimboFriendInfo>(*recommended, true);
    const Text id = info->playerId();
    if (id != VtNetwork::m_userID && !IsNimboFriend(id) && !IsBlockNimboFriend(id))
        NimboRecommendFriends.push_back(info);
}

CDFriend::Friend CDFriend::GetNimboFriendInfo(const std::string& playerId) const {
    // An empty id is turned away first, since it would match a friend whose player3Id is empty.
    if (playerId.empty()) return nullptr;
    for (const Friend& one : NimboFriends)
        if (one->briefProfile && (one->briefProfile->playerId == playerId || one->briefProfile->player3Id == playerId))
            return one;
    return nullptr;
}

bool CDFriend::IsRecommandFriend(const std::string& playerId) const {
    return FindById(NimboRecommendFriends, playerId) != nullptr;
}

// Reads the id from the full profile, not from the brief one that the other searches use.
bool CDFriend::IsVisitableNPC(const std::string& playerId) const {
    return std::ranges::any_of(NimboNpcFriends, [&](const Friend& one) {
        return one->npc && one->profile && one->profile->playerId == playerId;
    });
}

bool CDFriend::IsEnoughNimboFriendCount() const {
    // Strictly less, so that there is room for one more: with a maximum of 100, 99 followed
    // players give true and 100 give false.
    return std::ssize(NimboFriends) < VtServerConstants::Get().USER_FOLLOW_MAX();
}

bool CDFriend::IsEnoughBlockFriendCount() const {
    return std::ssize(IsLive() ? BlockNimboPlayerIds : BlockFriendIDList) < VtServerConstants::Get().USER_BLOCK_MAX();
}

// One call can carry several flags. Favourites come first, so that RemoveFavorite still finds an
// entry which RemoveFriend then deletes. The &= always calls its right side, so a step without
// effect does not hold up the next ones but makes the result false. If both flags of a pair are
// set, adding wins.
bool CDFriend::UpdateByEditNimboFriend(const Text& playerId, eEditState state, const FriendInfo* added) {
    const auto has = [state](eEditState flag) { return HasFlag(state, flag); };
    bool isChanged = true;
    if (has(eEditState::AddFavorite) || has(eEditState::RemoveFavorite))
        isChanged = SetFavorite(playerId, has(eEditState::AddFavorite));
    if (has(eEditState::AddFriend))
        isChanged &= AddNimboFriend(added);
    else if (has(eEditState::RemoveFriend))
        isChanged &= RemoveNimboFriend(playerId);
    if (has(eEditState::AddBlock))
        isChanged &= AddBlockNimboFriend(playerId);
    else if (has(eEditState::RemoveBlock))
        isChanged &= RemoveBlockNimboFriend(playerId);
    UpdateCounts();
    return isChanged;
}

bool CDFriend::SetFavorite(const Text& playerId, bool isFavorite) {
    const Friend found = FindById(NimboFriends, playerId);
    if (!found || !found->socialInfo) return false;
    found->SocialContents().favorite = isFavorite;
    return true;
}

bool CDFriend::AddNimboFriend(const FriendInfo* added) {
    if (!added || !added->briefProfile) return false;
    // A player who is already followed is not added twice. Only the relation type is taken over,
    // and the result is false because the list has not grown.
    if (const Friend known = FindById(NimboFriends, added->briefProfile->playerId)) {
        if (added->socialInfo) known->SocialInfo().relationType = added->socialInfo->relationType;
        return false;
    }
    NimboFriends.push_back(std::make_shared<NimboFriendInfo>(*added));
    return true;
}

bool CDFriend::RemoveNimboFriend(const Text& playerId) {
    // For an unknown id FindById returns null, which equals no entry, so nothing is erased and the
    // result is false.
    return std::erase(NimboFriends, FindById(NimboFriends, playerId)) > 0;
}

// Blocking also ends following, so the player is taken out of NimboFriends first. The open item
// window and the current channel are brought up to date even if the id was blocked before; the
// result tells only whether it is new.
bool CDFriend::AddBlockNimboFriend(const Text& playerId) {
    RemoveNimboFriend(playerId);
    const bool isNew = !IsBlockNimboFriend(playerId);
    if (isNew) BlockNimboPlayerIds.push_back(playerId);
    if (VtUIWindowItemInfo* info = VtUIMode::WindowItemInfo().IfShown()) info->RefreshFoodEaterInfo(playerId);
    if (VtChannelMgr* channel = VtChannelMgr::Current()) channel->Players.DestroyPlayer(playerId);
    return isNew;
}

// FRIEND stands for following in both directions and FOLLOW for this player's side alone. The
// entry stays in the list either way.
void CDFriend::UpdateFriendRelation(const Text& playerId, bool IsAddFriend) {
    const Friend found = FindById(NimboFriends, playerId);
    if (!found || !found->IsFriend()) return;
    found->SocialInfo().relationType = IsAddFriend ? RelationType::FRIEND : RelationType::FOLLOW;
}

void CDFriend::SetBlockNimboPlayerIds(const List<Text>& ids) {
    // A list that was not sent leaves the known ids alone, while an empty list that was sent
    // clears them.
    if (!ids.IsNone()) BlockNimboPlayerIds = ids;
}

void CDFriend::SetBlockerNimboPlayerIds(const List<Text>& ids) {
    if (!ids.IsNone()) BlockerNimboPlayerIds = ids;
}

void CDFriend::AddBlockerNimboFriend(const Text& playerId) {
    if (!IsBlockerNimboFriend(playerId)) BlockerNimboPlayerIds.push_back(playerId);
}

void CDFriend::SortFriend(List<Friend>& friends, bool isHeartSort) {
    // The keys are compared from left to right in ascending order, so numbers are negated to put
    // high ones first: 5 and 3 hearts become -5 and -3. The flags are inverted because false sorts
    // before true. The id comes last and gives players with equal values a fixed order.
    std::ranges::stable_sort(friends, {}, [isHeartSort](const Friend& one) {
        return std::tuple(isHeartSort ? -one->RemainHeartCount() : 0, !one->IsFavorite(), !one->IsOrrinFriend,
                          -int64_t(one->level()), BriefId(*one));
    });
}

bool CDFriend::IsUserEatFood(const std::string& ownerId) const {
    const List<UserFoodTable>* eaten = todayEatenFoods.Find(ownerId);
    // An owner whose list is present but empty does not count as visited for a meal.
    return eaten && !eaten->empty();
}

// Adds one record that holds just the owner's id, which is enough for IsUserEatFood to return
// true. An existing entry is left alone, so its records are not overwritten.
void CDFriend::AddUserEatFood(const Text& ownerId) {
    if (todayEatenFoods.Contains(ownerId)) return;
    UserFoodTable eaten;
    eaten.ownerId = ownerId;
    todayEatenFoods.Set(ownerId, {eaten});
}
