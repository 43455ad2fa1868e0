// The player's relations to others: whom the player follows, whom they block and who blocks them, and the NPCs whose
// homes can be visited. Replies, pushes and the player's own edits change these lists; windows only read them. The
// developer mode has separate lists.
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

    // Each replaces its list. A missing list counts as an empty one.
    void SetNimboFriend(const List<FriendInfo>& friendInfos);
    void SetNpcFriends(const List<FriendInfo>& npcs);
    // Recommends nobody if the server names the player themselves, or somebody whom they already follow or block.
    void SetRecommendFriends(const Box<FriendInfo>& recommended);

    // These take player ids; the first two functions also take platform ids (player3Id).
    bool IsNimboFriend(const std::string& playerId) const { return GetNimboFriendInfo(playerId) != nullptr; }
    Friend GetNimboFriendInfo(const std::string& playerId) const;
    bool IsRecommandFriend(const std::string& playerId) const;
    bool IsVisitableNPC(const std::string& playerId) const;
    bool IsEnoughNimboFriendCount() const;  // there is room for one more

    // Applies the player's own edit after the server has accepted it. `added` is only given for a new follow.
    // False if any part of the edit changed nothing.
    bool UpdateByEditNimboFriend(const Text& playerId, eEditState state, const FriendInfo* added);
    // Called when another player has begun or ceased to follow the player.
    void UpdateFriendRelation(const Text& playerId, bool IsAddFriend);

    // Whom the player blocks, and who blocks the player. A missing list is ignored.
    void SetBlockNimboPlayerIds(const List<Text>& ids);
    void SetBlockerNimboPlayerIds(const List<Text>& ids);
    void AddBlockerNimboFriend(const Text& playerId);
    void RemoveBlockerNimboFriend(const Text& playerId) { std::erase(BlockerNimboPlayerIds, playerId); }
    bool IsBlockNimboFriend(const std::string& playerId) const { return BlockNimboPlayerIds.Contains(playerId); }
    bool IsBlockerNimboFriend(const std::string& playerId) const { return BlockerNimboPlayerIds.Contains(playerId); }
    bool IsEnoughBlockFriendCount() const;  // whether the player may block one more

    // Puts favourites first, then messenger friends, then high levels. With isHeartSort, remaining hearts count most.
    static void SortFriend(List<Friend>& friends, bool isHeartSort);

    // What the player has eaten in each home today, by the home owner's id. Empty before the login.
    Dict<Text, List<UserFoodTable>> todayEatenFoods;
    bool IsUserEatFood(const std::string& ownerId) const;
    void AddUserEatFood(const Text& ownerId);

    // The developer mode
    void SetByDB(const VtDBFriend& record);
    bool UpdateByEditFriend(const Text& id, eEditState state);
    bool IsFriend(const std::string& id) const { return FriendIDList.Contains(id); }
    bool IsFavorite(const std::string& id) const { return FavoriteFriendIDList.Contains(id); }
    bool IsBlockFriend(const std::string& id) const { return BlockFriendIDList.Contains(id); }
    bool IsBlockMeFriend(const std::string& id) const { return BlockMeFriendIDList.Contains(id); }
    bool IsEnoughFriendCount() const;  // there is room for one more
    // When this time comes, an open friends window loads new recommendations.
    void SetRecommandUpdateTime(Date korean);
    // Friends with hearts left come first if isHeartSort is set, then favourites, then higher levels.
    static void SortFriend(List<VtFriendInfo>& friends, bool isHeartSort);

private:
    // These change one relation each. False if nothing had to change.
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
