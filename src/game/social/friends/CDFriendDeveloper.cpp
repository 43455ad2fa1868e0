/*
 * Keeps a player's relations as lists of ids for the developer mode. SetByDB replaces the lists
 * with those of a record, and UpdateByEditFriend changes them one edit at a time. Both call
 * UpdateCounts afterwards, so that the counts follow the lists.
 */
#include "core/collections/VtUtilList.h"
#include "core/settings/VtServerConstants.h"
#include "core/time/VtUtilTime.h"
#include "engine/base/Flags.h"
#include "game/player/CDUpdateTimer.h"
#include "game/social/friends/CDFriend.h"
#include "game/social/friends/VtUIWindowFriend.h"
#include "generated/net/dbplayer.h"
#include "ui/window/VtUIMode.h"

namespace {

// Adds or removes the id if `state` contains `add` or `remove`. Returns false if the change had no effect.
bool Apply(List<Text>& ids, const Text& id, eEditState state, eEditState add, eEditState remove) {
    if (HasFlag(state, add)) return VtUtil::AddItemToCollectionNoDuplicate(ids, id);
    // A state with neither flag counts as success, so that the edit goes on to the next list.
    return !HasFlag(state, remove) || std::erase(ids, id) > 0;
}

}  // namespace

void CDFriend::SetByDB(const VtDBFriend& record) {
    FriendIDList = record.FriendIDList;
    FavoriteFriendIDList = record.FavoriteFriendIDList;
    BlockFriendIDList = record.BlockFriendIDList;
    BlockMeFriendIDList = record.BlockMeFriendIDList;
    SetRecommandUpdateTime(record.RecommandUpdateTime);
    UpdateCounts();
}

void CDFriend::SetRecommandUpdateTime(Date korean) {
    if (!recommandTimer) recommandTimer = std::make_unique<CDUpdateTimer>();
    // A time that has already passed starts no timer.
    if (korean > CDUpdateTimer::GetNowDateTime(eStandardTime::Kst))
        recommandTimer->SetUpdateTimer(
            korean,
            [] {
                if (VtUIWindowFriend* window = VtUIMode::WindowFriend().IfShown()) window->Get_Friend_List();
            },
            eStandardTime::Kst);
}

bool CDFriend::IsEnoughFriendCount() const {
    return std::ssize(FriendIDList) < VtServerConstants::Get().USER_FOLLOW_MAX();
}

// Applies the steps of an edit, one after the other. A step that changes nothing ends the edit.
bool CDFriend::UpdateByEditFriend(const Text& id, eEditState state) {
    using enum eEditState;
    // For UnblockAndFollow, the favourites have nothing to do, then the id joins FriendIDList and
    // leaves BlockFriendIDList. Steps before a failed one aren't undone, so the counts are updated
    // in either case.
    const bool isChanged = Apply(FavoriteFriendIDList, id, state, AddFavorite, RemoveFavorite) &&
                           Apply(FriendIDList, id, state, AddFriend, RemoveFriend) &&
                           Apply(BlockFriendIDList, id, state, AddBlock, RemoveBlock);
    UpdateCounts();
    return isChanged;
}

void CDFriend::SortFriend(List<VtFriendInfo>& friends, bool isHeartSort) {
    std::ranges::stable_sort(friends, {}, [isHeartSort](const VtFriendInfo& one) {
        // Smaller keys come first, and false is smaller than true. In a heart sort, friends with
        // hearts left lead; after that come favourites, and then higher levels.
        return std::tuple(isHeartSort && one.RemainHeartCount <= 0, !one.IsFavorite, -int64_t(one.Level));
    });
}
