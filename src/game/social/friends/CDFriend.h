// The player's relations to others: followed players, blocked players, players who have blocked this player, and NPCs
// whose homes can be visited. The developer mode has separate lists.
#pragma once

#include "engine/base/Date.h"
#include "engine/bind/Context.h"
#include "game/player/SharedContext.h"
#include "game/social/friends/FriendEdit.h"
#include "generated/net/farming.h"

class CDUpdateTimer;
class NimboFriendInfo;
struct FriendInfo;
struct VtDBFriend;
struct VtFriendInfo;

class CDFriend final : public Context, public SharedContext<CDFriend> {
    CLASS_TYPE(CDFriend)

public:
    using Friend = std::shared_ptr<NimboFriendInfo>;

    CDFriend();
    ~CDFriend() override;

    OBSERVABLE(bool, IsExistFriend, false)
    OBSERVABLE(int32_t, FriendCount, 0)
    OBSERVABLE(int32_t, FriendMaxCount, 0)
    OBSERVABLE(bool, IsFriendPromotion, false)  // the player can send wake-up messages to inactive friends

    List<Friend> NimboFriends;           // whom the player follows
    List<Friend> NimboNpcFriends;        // NPCs whose homes can be visited
    List<Friend> NimboRecommendFriends;  // at most one

    // Replace NimboFriends and NimboNpcFriends. If the server has sent no list, the list becomes empty.
    void SetNimboFriend(const List<FriendInfo>& friendInfos);
    void SetNpcFriends(const List<FriendInfo>& npcs);
    // Replaces NimboRecommendFriends. Leaves out a player who is already followed or blocked.
    void SetRecommendFriends(const Box<FriendInfo>& recommended);

    // These take player ids; the first two functions also take platform ids (player3Id).
    bool IsNimboFriend(const std::string& playerId) const { return GetNimboFriendInfo(playerId) != nullptr; }
    Friend GetNimboFriendInfo(const std::string& playerId) const;
    bool IsRecommandFriend(const std::string& playerId) const;
    bool IsVisitableNPC(const std::string& playerId) const;
    bool IsEnoughNimboFriendCount() const;  // whether the player may follow one more person

    // Applies an edit that the server has accepted. `added` is the newly followed player, or null.
    // Returns false if one of the flags in `state` had no effect.
    bool UpdateByEditNimboFriend(const Text& playerId, eEditState state, const FriendInfo* added);
    // Called when another player has begun or ceased to follow the player.
    void UpdateFriendRelation(const Text& playerId, bool IsAddFriend);

    // "Block" stands for the players whom the player blocks, and "Blocker" for the players who block the player.
    void SetBlockNimboPlayerIds(const List<Text>& ids);
    void SetBlockerNimboPlayerIds(const List<Text>& ids);
    void AddBlockerNimboFriend(const Text& playerId);
    void RemoveBlockerNimboFriend(const Text& playerId) { std::erase(BlockerNimboPlayerIds, playerId); }
    bool IsBlockNimboFriend(const std::string& playerId) const { return BlockNimboPlayerIds.Contains(playerId); }
    bool IsBlockerNimboFriend(const std::string& playerId) const { return BlockerNimboPlayerIds.Contains(playerId); }
    bool IsEnoughBlockFriendCount() const;  // whether the player may block one more player

    // Puts favourites first, then messenger friends, then high levels. With isHeartSort, the number of remaining hearts
    // takes precedence over all of these.
    static void SortFriend(List<Friend>& friends, bool isHeartSort);

    // The player's meals in other homes today. The key is the id of the home's owner.
    Dict<Text, List<UserFoodTable>> todayEatenFoods;
    bool IsUserEatFood(const std::string& ownerId) const;
    void AddUserEatFood(const Text& ownerId);

    // These functions are for the developer mode.
    void SetByDB(const VtDBFriend& record);
    bool UpdateByEditFriend(const Text& id, eEditState state);
    bool IsFriend(const std::string& id) const { return FriendIDList.Contains(id); }
    bool IsFavorite(const std::string& id) const { return FavoriteFriendIDList.Contains(id); }
    bool IsBlockFriend(const std::string& id) const { return BlockFriendIDList.Contains(id); }
    bool IsBlockMeFriend(const std::string& id) const { return BlockMeFriendIDList.Contains(id); }
    bool IsEnoughFriendCount() const;  // there is room for one more
    // Sets the time at which the friends window, if it is open, loads new recommendations.
    void SetRecommandUpdateTime(Date korean);
    // Puts favourites first, and then sorts by level, highest first. With isHeartSort, friends from whom the player can
    // still get hearts come before all others.
    static void SortFriend(List<VtFriendInfo>& friends, bool isHeartSort);

private:
    // Each function changes one relation, and returns false if there was nothing to change.
    bool AddNimboFriend(const FriendInfo* added);
    bool RemoveNimboFriend(const Text& playerId);
    bool SetFavorite(const Text& playerId, bool isFavorite);
    bool AddBlockNimboFriend(const Text& playerId);
    bool RemoveBlockNimboFriend(const Text& playerId) { return std::erase(BlockNimboPlayerIds, playerId) > 0; }
    void UpdateCounts();

    List<Text> BlockNimboPlayerIds, BlockerNimboPlayerIds;
    List<Text> FriendIDList, FavoriteFriendIDList, BlockFriendIDList, BlockMeFriendIDList;  // for the developer mode
    std::unique_ptr<CDUpdateTimer> recommandTimer;
};
