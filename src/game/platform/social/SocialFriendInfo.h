// A messenger friend in the list from which the player adds friends: who it is, and whether the player can follow or
// invite him, or wake him up after he has been away for long.
#pragma once

#include "engine/device/Services.h"
#include "generated/net/player.h"

class SocialFriendInfo {
public:
    // The list shows those first who can be woken up, then those to follow, and so on down.
    enum class state : int32_t { Follow_Disable = 0, Invite_Disable = 1, Invite = 2, Follow = 3, WakeUp = 4 };

    // The profile is the one in this game, if he has any. The flags: the wait after the last invitation is over; an
    // invitation can be offered.
    SocialFriendInfo(const PzPlayer& player, Box<UserBriefProfile> profile, bool isCheckInviteTime, bool isInvite);

    state SocialFriendState() const;

    // Who it is. Others have written these texts.
    std::string SocialNickname() const;    // in the messenger, with the name in the game in brackets
    std::string Nickname() const;          // in the game
    std::string SocialProfileUrl() const;  // his photo
    std::string FirstWord() const;         // the first letter, under which lists group their friends

    bool IsFollow() const { return m_Isfollow; }
    void SetIsFollow(bool isFollowed) { m_Isfollow = isFollowed; }
    bool IsAppRegistered() const { return isAppRegistered && socialBriefProfile; }
    // The player hasn't been here for days; and whether he can be written to.
    bool IsSleep() const;
    bool IsPossibleWakeUp() const;

    // What the last message to him has shown.
    bool IsCheckInviteTime() const { return code != PzResultCode::MonthlyUsageExceeded && m_IsCheckInviteTime; }
    void SetIsCheckInviteTime(bool isOver) { m_IsCheckInviteTime = isOver; }
    bool IsCheckWakeUpTime() const { return code != PzResultCode::MonthlyUsageExceeded && m_IsCheckWakeUpTime; }
    void SetIsCheckWakeUpTime(bool isOver) { m_IsCheckWakeUpTime = isOver; }
    bool IsPossibleTodayInviteCount() const { return code != PzResultCode::DailyUsageExceeded; }
    bool IsSupportOS() const { return code != PzResultCode::NotSupported; }
    bool IsAllowMsg() const { return code != PzResultCode::MessageBlocked && isAllowMsg; }

    std::string id;        // at the identity provider
    std::string playerId;  // on the platform
    std::string uuid;      // in the messenger
    std::string profileNickname, profileThumbnailImage;
    bool isAllowMsg = false, isAppRegistered = false;
    int32_t code = 0;  // with which the last message to him failed
    bool IsInvite = false;
    Box<UserBriefProfile> socialBriefProfile;
    std::shared_ptr<const PzOrrinProfile> orrinProfile;  // for an invitation; none if he isn't in the messenger

private:
    bool m_Isfollow = false, m_IsCheckInviteTime = false, m_IsCheckWakeUpTime = false;
};
