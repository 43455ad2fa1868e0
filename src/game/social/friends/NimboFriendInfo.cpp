/*
 * Answers questions about one entry of a friend list from the server's data, parts of which may be
 * missing. Both constructors shorten the texts and then copy what the messenger knows about the
 * friend, so later changes in the messenger don't reach an existing entry. The getters treat
 * missing parts as empty or zero, while SocialInfo and SocialContents create them for writing.
 */
#include "game/social/friends/NimboFriendInfo.h"

#include "core/settings/VtServerConstants.h"
#include "game/platform/social/VtOrrinFriendInfo.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/server/VtRequestEtcData.h"
#include "game/social/friends/CDFriend.h"
#include "game/social/friends/VtUtilFriend.h"
#include "generated/net/player.h"
#include "ui/widgets/VtUtilForeignText.h"

using RelationType = NimboSocialEntity::RelationType;

namespace {

// Shortens texts that would slow down a window. The limits are far above what the game lets a player write.
template <class Profile>
void ShortenTexts(const Box<Profile>& profile) {
    constexpr size_t longestMessage = 200;
    if (!profile) return;
    if (!profile->nickname.IsNone()) profile->nickname = VtUtil::TidyName(profile->nickname);
    VtUtil::Shorten(profile->todayWord, longestMessage);
}

}  // namespace

NimboFriendInfo::NimboFriendInfo(const FriendInfo& info, bool isRecommend)
    : FriendInfo(info), IsRecommand(isRecommend) {
    ShortenTexts(profile);
    ShortenTexts(briefProfile);
    SetMessengerState();
}

NimboFriendInfo::NimboFriendInfo(const UserBriefProfile& brief, RelationType relation, bool isFavorite) {
    briefProfile = brief;
    ShortenTexts(briefProfile);
    SocialInfo().relationType = relation;
    SocialContents().favorite = isFavorite;
    SetMessengerState();
}

void NimboFriendInfo::SetMessengerState() {
    const VtOrrinFriendInfo& messenger = VtOrrinFriendInfo::Get();
    // The messenger may know the friend by either id, so both are tried. The one that matches is
    // used for the lookups below.
    IsOrrinFriend = !npc && (messenger.IsOrrinFriend(player3Id()) || messenger.IsOrrinFriend(playerId()));
    if (!IsOrrinFriend) return;
    const Text id = messenger.IsOrrinFriend(player3Id()) ? player3Id() : playerId();
    IsAllowMsg = messenger.GetOrrinFriendAllowMsg(id);
    uuid = messenger.GetOrrinFriendId(id);
    // Needs the uuid from the line above.
    IsCheckWakeUpTime = VtUtil::IsPossibleWakeUpFriend(uuid);
}

Text NimboFriendInfo::playerId() const {
    if (profile) return profile->playerId;
    return briefProfile ? briefProfile->playerId : "";
}

Text NimboFriendInfo::player3Id() const {
    const Text id = profile ? profile->player3Id : briefProfile ? briefProfile->player3Id : Text("");
    return id.empty() ? playerId() : id;
}

Text NimboFriendInfo::nickname() const {
    if (profile) return profile->nickname;
    return briefProfile ? briefProfile->nickname : "";
}

int32_t NimboFriendInfo::level() const { return briefProfile ? briefProfile->level : 0; }

Text NimboFriendInfo::profileUrl() const { return briefProfile ? briefProfile->profileUrl : ""; }

const NimboSocialContents* NimboFriendInfo::Contents() const {
    return socialInfo ? socialInfo->contents.Get() : nullptr;
}

bool NimboFriendInfo::IsRelation(RelationType relation) const {
    return socialInfo && socialInfo->relationType == relation;
}

NimboSocialEntity& NimboFriendInfo::SocialInfo() {
    if (!socialInfo) socialInfo.Make();
    return *socialInfo;
}

NimboSocialContents& NimboFriendInfo::SocialContents() {
    // SocialInfo() creates the outer object first, so that the contents have a place.
    Box<NimboSocialContents>& contents = SocialInfo().contents;
    if (!contents) contents.Make();
    return *contents;
}

bool NimboFriendInfo::IsFavorite() const { return Contents() && Contents()->favorite; }

bool NimboFriendInfo::IsBlocked() const { return IsRelation(RelationType::BLOCK); }

// FOLLOW is the one-sided relation and FRIEND the mutual one. The player follows in both.
bool NimboFriendInfo::IsFriend() const { return IsRelation(RelationType::FOLLOW) || IsBothFollow(); }

bool NimboFriendInfo::IsBothFollow() const { return IsRelation(RelationType::FRIEND); }

int32_t NimboFriendInfo::RemainHeartCount() const {
    // Without contents, no heart counts as taken. With a limit of 5 and 2 taken today, 3 remain.
    return VtServerConstants::Get().DAILY_HEART_BALLOON_MAX_PER_FRIEND() -
           (Contents() ? Contents()->todayHeartCount : 0);
}

bool NimboFriendInfo::IsCanHarvestHeart() const {
    const CDUser* me = CDUser::Mine();
    // The limit for all homes comes first: once it is reached, hearts left in this home don't
    // matter. The check is skipped while there is no user.
    if (me && me->Profile->TodayHeartCount() >= VtServerConstants::Get().DAILY_HEART_BALLOON_MAX_TOTAL()) return false;
    return !Contents() || RemainHeartCount() > 0;
}

bool NimboFriendInfo::IsEatFood() const { return CDFriend::Get()->IsUserEatFood(playerId()); }

bool NimboFriendInfo::IsLatelyVisit() const {
    // Recommended players and NPCs count as recent without a look at their login time.
    if (IsRecommand || npc) return true;
    return briefProfile && VtUtil::HasPlayedLately(briefProfile->lastLoginTime);
}

bool NimboFriendInfo::IsShowLastVisitVelmoraTime() const {
    // LastVisitVelmoraDate also uses 0 for missing contents, so neither case is shown as a visit.
    return IsLatelyVisit() && Contents() && Contents()->visitTime != 0;
}

int32_t NimboFriendInfo::LastVisitVelmoraDate() const {
    // Counted on the first call and then kept, so an entry that lives past the daily reset still
    // gives the old number.
    if (!VisitVelmoraDate) VisitVelmoraDate = VtUtil::CountDaysSince(Contents() ? Contents()->visitTime : 0);
    return *VisitVelmoraDate;
}

std::string NimboFriendInfo::LastVisitVelmoraString() const { return VtUtil::GetLastVisitText(LastVisitVelmoraDate()); }
