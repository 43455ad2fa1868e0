// A messenger friend in the add-friends list. The friend's state says whether the player can follow them, invite them,
// or ask them to return after a long absence.
#pragma once

#include "engine/device/Services.h"
#include "generated/net/player.h"

class SocialFriendInfo {
public:
    // The add-friends list is sorted by this state, from WakeUp down.
    enum class state : int32_t { Follow_Disable = 0, Invite_Disable = 1, Invite = 2, Follow = 3, WakeUp = 4 };

    // `profile` is the friend's profile in this game, or null. The friend can be invited only if isInvite is true, and
    // if the last invitation was long enough ago (isCheckInviteTime).
    SocialFriendInfo(const PzPlayer& player, Box<UserBriefProfile> profile, bool isCheckInviteTime, bool isInvite);

    state SocialFriendState() const;

    // These texts come from other people and are untrusted.
    std::string SocialNickname() const;    // both names, as in "messenger name(game name)"
    std::string Nickname() const;          // the name in the game
    std::string SocialProfileUrl() const;  // the friend's photo
    std::string FirstWord() const;         // the first letter of SocialNickname, not the first word

    bool IsFollow() const { return m_Isfollow; }
    void SetIsFollow(bool isFollowed) { m_Isfollow = isFollowed; }
    bool IsAppRegistered() const { return isAppRegistered && socialBriefProfile; }
    // Whether the friend has been away for days, and whether a wake-up message can be sent.
    bool IsSleep() const;
    bool IsPossibleWakeUp() const;

    // Each of these functions checks one condition for sending the friend another message.
    bool IsCheckInviteTime() const { return code != PzResultCode::MonthlyUsageExceeded && m_IsCheckInviteTime; }
    void SetIsCheckInviteTime(bool isOver) { m_IsCheckInviteTime = isOver; }
    bool IsCheckWakeUpTime() const { return code != PzResultCode::MonthlyUsageExceeded && m_IsCheckWakeUpTime; }
    void SetIsCheckWakeUpTime(bool isOver) { m_IsCheckWakeUpTime = isOver; }
    bool IsPossibleTodayInviteCount() const { return code != PzResultCode::DailyUsageExceeded; }
    bool IsSupportOS() const { return code != PzResultCode::NotSupported; }
    bool IsAllowMsg() const { return code != PzResultCode::MessageBlocked && isAllowMsg; }

    std::string id;        // the friend's id at the identity provider
    std::string playerId;  // the friend's id on the platform
    std::string uuid;      // the friend's id in the messenger
    std::string profileNickname, profileThumbnailImage;
    bool isAllowMsg = false, isAppRegistered = false;
    int32_t code = 0;  // the error of the last message to the friend
    bool IsInvite = false;
    Box<UserBriefProfile> socialBriefProfile;
    std::shared_ptr<const PzOrrinProfile> orrinProfile;  // the friend's profile in the messenger, or null

private:
    bool m_Isfollow = false, m_IsCheckInviteTime = false, m_IsCheckWakeUpTime = false;
};
