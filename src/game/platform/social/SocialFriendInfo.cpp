/*
 * Combines a friend's messenger profile, game profile and last message error into one state for
 * the add-friends list. The constructor gathers what both profiles offer. The state is worked out
 * anew on each call, so a change to `code` or to the flags behind the setters shows at once.
 */
#include "game/platform/social/SocialFriendInfo.h"

#include "core/settings/VtServerConstants.h"
#include "core/state/VtNetworkState.h"
#include "core/time/VtUtilTime.h"
#include "engine/base/Format.h"
#include "game/platform/social/VtOrrinFriendInfo.h"
#include "game/server/VtRequestEtcData.h"
#include "game/social/friends/CDFriend.h"
#include "ui/widgets/VtUtilForeignText.h"

// Members are initialised in the order of the class, so isAppRegistered tests `profile` before
// socialBriefProfile takes it over by the move. Swapping these two members in the class would
// break that.
SocialFriendInfo::SocialFriendInfo(const PzPlayer& player, Box<UserBriefProfile> profile, bool isCheckInviteTime,
                                   bool isInvite)
    : playerId(player.playerId),
      isAppRegistered(bool(profile)),
      IsInvite(isInvite),
      socialBriefProfile(std::move(profile)),
      orrinProfile(VtOrrinFriendInfo::GetOrrinProfile(player)),
      m_IsCheckInviteTime(isCheckInviteTime) {
    if (orrinProfile) {
        id = orrinProfile->idpUserId;
        uuid = orrinProfile->uuid;
        profileNickname = VtUtil::InOneParagraph(orrinProfile->nickname);
        profileThumbnailImage = orrinProfile->thumbnailImageUrl;
        isAllowMsg = orrinProfile->isAllowedMessage;
        isAppRegistered = isAppRegistered || orrinProfile->isAppRegistered;
    }
    m_Isfollow = socialBriefProfile && CDFriend::Get()->IsNimboFriend(socialBriefProfile->playerId);
    m_IsCheckWakeUpTime = VtUtil::IsPossibleWakeUpFriend(uuid);
}

SocialFriendInfo::state SocialFriendInfo::SocialFriendState() const {
    // Needs the game profile too: a friend whom only the messenger reports as registered goes on
    // to the invitation checks.
    if (IsAppRegistered()) {
        // Comes first, so a friend who is already followed can still be woken up.
        if (IsPossibleWakeUp()) return state::WakeUp;
        return m_Isfollow ? state::Follow_Disable : state::Follow;
    }
    const bool canInvite =
        IsAllowMsg() && IsCheckInviteTime() && IsSupportOS() && IsPossibleTodayInviteCount() && IsInvite;
    return canInvite ? state::Invite : state::Invite_Disable;
}

std::string SocialFriendInfo::SocialNickname() const {
    return socialBriefProfile ? Format("{0}({1})", profileNickname, socialBriefProfile->nickname) : profileNickname;
}

std::string SocialFriendInfo::Nickname() const {
    return socialBriefProfile ? std::string(socialBriefProfile->nickname) : std::string();
}

std::string SocialFriendInfo::SocialProfileUrl() const {
    return socialBriefProfile ? std::string(socialBriefProfile->profileUrl) : profileThumbnailImage;
}

std::string SocialFriendInfo::FirstWord() const {
    const std::string name = SocialNickname();
    // Takes the first byte and the UTF-8 continuation bytes after it: for a name that starts with
    // the bytes C3 A9, `end` goes from 1 to 2.
    size_t end = name.empty() ? 0 : 1;
    while (end < name.size() && (name[end] & 0xC0) == 0x80) ++end;
    return name.substr(0, end);
}

bool SocialFriendInfo::IsSleep() const {
    if (!socialBriefProfile) return false;
    const TimeSpan away = std::chrono::days(VtServerConstants::Get().USER_SLEEPING_TIME_DAY());
    // With a limit of 30 days, a friend is asleep only after more than 30 days; exactly 30 isn't
    // enough.
    return VtUtil::UnixTimeStampToDateTime(socialBriefProfile->lastLoginTime) + away <
           VtNetworkState::CalculateServerUtcNow();
}

bool SocialFriendInfo::IsPossibleWakeUp() const {
    return VtServerConstants::Get().WAKEUP_PROMOTION() && IsCheckWakeUpTime() && IsSleep();
}
