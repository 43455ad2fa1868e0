/*
 * Fills the values that the profile popup observes, from either a NimboFriendInfo or a
 * VtFriendInfo. Both ways end in the same setters and share SetAgeOf and SetPhotos, which level
 * out the differences between the sources. The follower counts have a function of their own for
 * each source, so that they can be updated without the rest of the profile. Neither way touches
 * IsFriendHome.
 */
#include "game/social/profile/CDPopupFriendProfile.h"

#include "core/time/VtUtilTime.h"
#include "game/items/VtUtilItem.h"
#include "game/social/friends/NimboFriendInfo.h"
#include "generated/net/dbplayer.h"
#include "generated/net/player.h"
#include "ui/widgets/VtUtilForeignText.h"

DESCRIBE(CDPopupFriendProfile, CDProfilePhotos, OBSERVED(NickName), OBSERVED(Title), OBSERVED(TodayMessage),
         OBSERVED(UserLevel), OBSERVED(IsFavorite), OBSERVED(IsFriend), OBSERVED(IsBlock), OBSERVED(Gender),
         OBSERVED(Age), OBSERVED(Followers), OBSERVED(Following), OBSERVED(TodayVisited), OBSERVED(IsFriendHome),
         OBSERVED(IsLatelyVisit), OBSERVED(IsEquipPet))

void CDPopupFriendProfile::SetNimboFriendProfile(const NimboFriendInfo& friendInfo, int32_t todayVisitCount) {
    const UserProfile* profile = friendInfo.profile.Get();
    // Leaves before the first setter, so the values of two people are never mixed.
    if (!profile) return;
    CurrentPlayerId = profile->playerId;
    SetNickName(profile->nickname);
    SetTitle(VtUtil::GetTitle(profile->titleId));
    SetTodayMessage(VtUtil::InOneParagraph(profile->todayWord));
    SetUserLevel(profile->level);
    SetIsFavorite(friendInfo.IsFavorite());
    SetIsFriend(friendInfo.IsFriend());
    SetIsBlock(friendInfo.IsBlocked());
    SetGender(profile->gender);
    SetAgeOf(profile->showBirthday, VtUtil::UnixTimeStampToDateTime(profile->birthday));
    const std::array photos = {profile->profile1Url, profile->profile2Url, profile->profile3Url, profile->profile4Url,
                               profile->profile5Url};
    // This source names the main photo by its address, so the slot with the same address is the
    // main one.
    SetPhotos(photos, [&](size_t i) { return photos[i] == profile->profileUrl; });
    UpdateByEditFriend(friendInfo);
    SetTodayVisited(todayVisitCount);
    SetIsLatelyVisit(friendInfo.IsLatelyVisit());
    SetIsEquipPet(profile->equippedPetId > 0);
}

// Shows how many followers this player has, and how many players this player follows. The server counts mutual follows
// separately.
void CDPopupFriendProfile::UpdateByEditFriend(const NimboFriendInfo& friendInfo) {
    // Either the social info or the counts inside it can be missing, and both cases count as
    // unknown.
    const SocialCounts* known = friendInfo.socialInfo ? friendInfo.socialInfo->counts.Get() : nullptr;
    // If the counts are unknown, shows zeros instead of the previous profile's counts.
    const SocialCounts counts = known ? *known : SocialCounts();
    // Mutual follows belong in both totals. With 10 followed, 4 follow and 3 friend counts, the
    // popup shows 13 followers and 7 following.
    SetFollowers(counts.followedCount + counts.friendCount);
    SetFollowing(counts.followCount + counts.friendCount);
}

void CDPopupFriendProfile::SetFriendProfile(const VtFriendInfo& friendInfo) {
    CurrentPlayerId = friendInfo.UserId;
    SetNickName(friendInfo.NickName);
    SetTitle(friendInfo.Title);
    SetTodayMessage(friendInfo.TodayMessage);
    SetUserLevel(friendInfo.Level);
    SetIsFavorite(friendInfo.IsFavorite);
    SetIsFriend(friendInfo.IsFriend);
    SetIsBlock(friendInfo.IsBlock);
    SetGender(friendInfo.Gender);
    SetAgeOf(friendInfo.ShowBirthday, friendInfo.Birthday);
    // This source has three photos, and the last two of the five slots stay empty.
    // MainProfileURLIdx counts from 1, so 2 marks the second photo and 0 marks none.
    SetPhotos({friendInfo.ProfileURL, friendInfo.Profile2URL, friendInfo.Profile3URL},
              [&](size_t i) { return friendInfo.MainProfileURLIdx == int32_t(i) + 1; });
    UpdateByEditFriend(friendInfo);
    SetIsLatelyVisit(friendInfo.IsLatelyVisit);
    SetIsEquipPet(false);  // VtFriendInfo has no member for the pet
}

void CDPopupFriendProfile::UpdateByEditFriend(const VtFriendInfo& friendInfo) {
    // Unlike the overload for NimboFriendInfo, this one also sets today's visits, because
    // VtFriendInfo carries them itself.
    SetFollowers(friendInfo.Followers);
    SetFollowing(friendInfo.Following);
    SetTodayVisited(friendInfo.TodayVisited);
}

void CDPopupFriendProfile::SetAgeOf(bool isShown, Date birthday) {
    SetAge(isShown ? VtUtil::GetAgeText(birthday) : "?");
}

void CDPopupFriendProfile::SetPhotos(const std::array<Text, 5>& photos, const std::function<bool(size_t)>& isMain) {
    // Goes through all five slots, including the empty ones, so that no photo remains from the
    // profile shown before.
    for (size_t i = 0; i < photos.size(); ++i) {
        // An empty slot is never the main photo. Without this check, a profile with no main
        // address would match its empty slots, since both texts are empty.
        const bool isThere = !photos[i].empty();
        SetPhoto(i, isThere, isThere && isMain(i));
    }
}
