/*
 * Keeps plain lists of player ids, against which the questions about following and blocking are
 * answered by searching for an id.
 */
#include "game/social/CDFriend.h"

#include "game/NotBuilt.h"
#include "generated/net/player.h"
#include "generated/net/social.h"

DESCRIBE_EMPTY(CDFriend, Context)

void CDFriend::SetByDB(const VtDBFriend& record) { NotBuilt(); }

void CDFriend::SetNimboFriend(const List<FriendInfo>& friendInfos) {
    // The new list replaces the old one. Entries without a briefProfile are left out, since the id
    // is read from there.
    followedIds.clear();
    for (const FriendInfo& info : friendInfos)
        if (info.briefProfile) followedIds.push_back(info.briefProfile->playerId);
    NotBuilt();
}

void CDFriend::AddBlockerNimboFriend(const Text& playerId) {
    // An id that is already listed isn't added a second time.
    if (!IsBlockerNimboFriend(playerId)) BlockerNimboPlayerIds.push_back(playerId);
}

void CDFriend::SetNpcFriends(const List<FriendInfo>& npcs) { NotBuilt(); }

void CDFriend::UpdateFriendRelation(const Text& playerId, bool IsAddFriend) { NotBuilt(); }

bool CDFriend::IsBlockFriend(const std::string& id) const { return NotBuilt(false); }

bool CDFriend::IsBlockMeFriend(const std::string& id) const { return NotBuilt(false); }

bool CDFriend::IsNpcFriend(const std::string& playerId) const { return NotBuilt(false); }
