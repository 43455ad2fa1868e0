// The player's messenger friends who also play this game. This class is used by the lists of friends, guild members and
// guests. VtPlatformMgr::SetOrrinFriendInfosWhenStartProcess loads the friends if the player has logged in with the
// messenger.
#pragma once

#include "engine/device/Services.h"
#include "engine/scene/Routine.h"

class VtOrrinFriendInfo {
public:
    using OrrinProfilePtr = std::shared_ptr<const PzOrrinProfile>;

    static VtOrrinFriendInfo& Get();
    // Whether the login has stopped waiting for the list of friends. Friends may still arrive later.
    bool IsResponseDone() const;
    void SetResponseDone() { m_IsResponseDone = true; }
    // Locks the input until IsResponseDone returns true, or until a few seconds have passed.
    static Routine WaitForResponse();
    void Clear();

    // Add friends to the lists below. Existing entries are kept unchanged.
    void AddRegiterFriends(const List<PzPlayer>& players);
    void AddInviteFriends(const List<OrrinProfilePtr>& profiles);

    // Look up a messenger friend by player id. For all other players, return null, an empty text or false.
    const PzPlayer* GetOrrinFriendInfo(const std::string& playerId) const {
        return RegisterOrrinFriends.Find(playerId);
    }
    bool IsOrrinFriend(const std::string& playerId) const { return GetOrrinFriendInfo(playerId) != nullptr; }
    std::string GetOrrinFriendId(const std::string& playerId) const;  // the uuid in the messenger
    bool GetOrrinFriendAllowMsg(const std::string& playerId) const;   // whether the friend accepts game messages

    // `code` says why a message to the friend failed. Only a friend's first error is stored.
    bool IsContainFriendByErrorCode(const std::string& uuid, int32_t code) const;
    void AddOrrinFriendByErrorCode(const std::string& uuid, int32_t code);

    // A player's messenger profile; null if the player has none.
    static OrrinProfilePtr GetOrrinProfile(const PzPlayer& player) {
        return std::dynamic_pointer_cast<const PzOrrinProfile>(player.idpProfile);
    }

    Dict<std::string, PzPlayer> RegisterOrrinFriends;       // friends who play, by player id
    Dict<std::string, OrrinProfilePtr> InviteOrrinFriends;  // friends to invite, by uuid
    Dict<std::string, int32_t> ResCodeOrrinFriends;         // error codes of failed messages, by the friend's uuid

private:
    bool m_IsResponseDone = false;
};
