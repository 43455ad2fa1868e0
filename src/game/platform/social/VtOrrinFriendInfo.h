// The player's messenger friends who play this game, too. Lists of friends, guild members and guests look here whether
// somebody is one of them. Filled at the start of play (VtPlatformMgr::SetOrrinFriendInfosWhenStartProcess), and empty
// for players who have logged in by other ways.
#pragma once

#include "engine/device/Services.h"

class VtOrrinFriendInfo {
public:
    using OrrinProfilePtr = std::shared_ptr<const PzOrrinProfile>;

    static VtOrrinFriendInfo& Get();
    // Whether the load at the start of play is over. It doesn't wait for the platform: friends may come later.
    bool IsResponseDone() const;
    void SetResponseDone() { m_IsResponseDone = true; }
    void Clear();

    // Who is known already stays as he is.
    void AddRegiterFriends(const List<PzPlayer>& players);
    void AddInviteFriends(const List<OrrinProfilePtr>& profiles);

    // By player id. Strangers are none, the empty text and false.
    const PzPlayer* GetOrrinFriendInfo(const std::string& playerId) const {
        return RegisterOrrinFriends.Find(playerId);
    }
    bool IsOrrinFriend(const std::string& playerId) const { return GetOrrinFriendInfo(playerId) != nullptr; }
    std::string GetOrrinFriendId(const std::string& playerId) const;  // the uuid in the messenger
    bool GetOrrinFriendAllowMsg(const std::string& playerId) const;   // takes messages from games

    // With what code the first message to a friend failed.
    bool IsContainFriendByErrorCode(const std::string& uuid, int32_t code) const;
    void AddOrrinFriendByErrorCode(const std::string& uuid, int32_t code);

    // Who a player is in the messenger; none for players who have logged in by other ways.
    static OrrinProfilePtr GetOrrinProfile(const PzPlayer& player) {
        return std::dynamic_pointer_cast<const PzOrrinProfile>(player.idpProfile);
    }

    Dict<std::string, PzPlayer> RegisterOrrinFriends;       // by player id
    Dict<std::string, OrrinProfilePtr> InviteOrrinFriends;  // by uuid
    Dict<std::string, int32_t> ResCodeOrrinFriends;         // by uuid

private:
    bool m_IsResponseDone = false;
};
