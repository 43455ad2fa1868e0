/*
 * Extends a guild member with what the member list displays: friendship, messenger details and the
 * translated position name. The constructor copies the server's record, shortens its texts and
 * then calls SetGuildInfo to look up the rest. The number of days since the last visit is computed
 * only when first asked for.
 */
#include "game/guild/office/NimboGuildInfo.h"

#include "data/text/VtString.h"
#include "game/guild/office/GuildRecords.h"
#include "game/platform/social/VtOrrinFriendInfo.h"
#include "game/player/Me.h"
#include "game/server/VtRequestEtcData.h"
#include "game/social/friends/CDFriend.h"
#include "game/social/friends/NimboFriendInfo.h"
#include "game/social/friends/VtUtilFriend.h"
#include "generated/enums/Ref_UIString.h"
#include "generated/net/player.h"

NimboGuildInfo::NimboGuildInfo(const GuildMember& member) : GuildMember(member) {
    state = 0;  // unused, since everybody in the list is a member
    changedMaster = false;
    ShortenTexts(*this);
    SetGuildInfo(*this);
}

void NimboGuildInfo::SetGuildInfo(const GuildMember& member) {
    const auto followed = CDFriend::Get()->GetNimboFriendInfo(member.playerId);
    // Following is mutual only if the player's own friend list has an entry for the member and
    // that entry says so.
    BothFollower = followed && followed->IsBothFollow();
    const VtOrrinFriendInfo& messenger = VtOrrinFriendInfo::Get();
    IsOrrinFriends = messenger.IsOrrinFriend(member.playerId);
    if (IsOrrinFriends) {
        IsAllowMsg = messenger.GetOrrinFriendAllowMsg(member.playerId);
        Uuid = messenger.GetOrrinFriendId(member.playerId);
        // Needs the Uuid from the line above.
        IsCheckWakeUpTime = VtUtil::IsPossibleWakeUpFriend(Uuid);
    }
    const std::optional<GuildPosition> found = FindGuildPosition(member.type, member.position);
    // An unknown position still gets a text, so the name is never left over from an earlier call.
    GuildPositionName = found ? found->Position_Name : VtString::Get(Ref_UIString::Title_No_Guild_Position_Member);
}

// The leading :: is needed, because this method hides the free function of the same name.
bool NimboGuildInfo::IsMe() const { return ::IsMe(playerId); }

int32_t NimboGuildInfo::LastVisitVelmoraDate() const {
    // The result is kept for the object's lifetime, so a day that begins later shows only in a
    // newly created object.
    if (!VisitVelmoraDate) VisitVelmoraDate = VtUtil::CountDaysSince(lastVisitTime);
    return *VisitVelmoraDate;
}

std::string NimboGuildInfo::LastVisitVelmoraString() const { return VtUtil::GetLastVisitText(LastVisitVelmoraDate()); }

// Uses the login time in the profile, not lastVisitTime. Without a profile, the member counts as
// not having played lately.
bool NimboGuildInfo::IsLatelyVisit() const { return profile && VtUtil::HasPlayedLately(profile->lastLoginTime); }
