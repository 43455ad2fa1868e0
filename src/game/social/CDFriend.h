// The player's friends, followers and blocked players.
#pragma once

#include "engine/bind/Context.h"
#include "game/player/SharedContext.h"
#include "generated/net/farming.h"

struct FriendInfo;
struct VtDBFriend;

class CDFriend final : public Context, public SharedContext<CDFriend> {
    CLASS_TYPE(CDFriend)

public:
    void SetByDB(const VtDBFriend& record);

    Dict<Text, List<UserFoodTable>> todayEatenFoods;  // by the id of the home's owner

    // Those whom the player follows.
    void SetNimboFriend(const List<FriendInfo>& friendInfos);
    void SetNpcFriends(const List<FriendInfo>& npcs);
    bool IsNimboFriend(const std::string& playerId) const { return followedIds.Contains(playerId); }
    // A player has begun or ceased to follow this one. Those who follow each other are friends.
    void UpdateFriendRelation(const Text& playerId, bool IsAddFriend);

    // Those whom the player blocks, and those who block the player.
    void SetBlockNimboPlayerIds(const List<Text>& ids) { BlockNimboPlayerIds = ids; }
    void SetBlockerNimboPlayerIds(const List<Text>& ids) { BlockerNimboPlayerIds = ids; }
    void AddBlockerNimboFriend(const Text& playerId);
    void RemoveBlockerNimboFriend(const Text& playerId) { std::erase(BlockerNimboPlayerIds, playerId); }
    bool IsBlockNimboFriend(const std::string& playerId) const { return BlockNimboPlayerIds.Contains(playerId); }
    bool IsBlockerNimboFriend(const std::string& playerId) const { return BlockerNimboPlayerIds.Contains(playerId); }
    // The same in the developer mode.
    bool IsBlockFriend(const std::string& id) const;
    bool IsBlockMeFriend(const std::string& id) const;
    // Whether a followed player is one of the NPCs whose homes can be visited.
    bool IsNpcFriend(const std::string& playerId) const;

private:
    List<Text> followedIds, BlockNimboPlayerIds, BlockerNimboPlayerIds;
};
