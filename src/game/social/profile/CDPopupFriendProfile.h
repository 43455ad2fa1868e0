// The data that the profile popup (VtUIWindowPopupFriendProfile) shows about another player.
#pragma once

#include "engine/base/Date.h"
#include "game/player/SharedContext.h"
#include "game/social/profile/CDProfilePhotos.h"

class NimboFriendInfo;
struct VtFriendInfo;

class CDPopupFriendProfile final : public CDProfilePhotos, public SharedContext<CDPopupFriendProfile> {
    CLASS_TYPE(CDPopupFriendProfile)

public:
    // Shows the full profile. Does nothing if `friendInfo` only has the brief profile.
    void SetNimboFriendProfile(const NimboFriendInfo& friendInfo, int32_t todayVisitCount);
    // Updates the follower counts, for example after the player has followed this person.
    void UpdateByEditFriend(const NimboFriendInfo& friendInfo);
    // The next two functions are for the developer mode.
    void SetFriendProfile(const VtFriendInfo& friendInfo);
    void UpdateByEditFriend(const VtFriendInfo& friendInfo);

    OBSERVABLE(Text, NickName, "")
    OBSERVABLE(Text, Title, "")
    OBSERVABLE(Text, TodayMessage, "")
    OBSERVABLE(int32_t, UserLevel, 0)
    OBSERVABLE(bool, IsFavorite, false)
    OBSERVABLE(bool, IsFriend, false)  // the player follows the profile's owner
    OBSERVABLE(bool, IsBlock, false)   // the player blocks the profile's owner
    OBSERVABLE(int32_t, Gender, 0)     // 1 male, 2 female
    OBSERVABLE(Text, Age, "")          // "?" for a hidden birthday

    OBSERVABLE(int32_t, Followers, 0)
    OBSERVABLE(int32_t, Following, 0)
    OBSERVABLE(int32_t, TodayVisited, 0)
    OBSERVABLE(bool, IsFriendHome, false)   // the player is visiting this person
    OBSERVABLE(bool, IsLatelyVisit, false)  // this person has played lately
    OBSERVABLE(bool, IsEquipPet, false)

    Text CurrentPlayerId = "";

private:
    void SetAgeOf(bool isShown, Date birthday);
    void SetPhotos(const std::array<Text, 5>& photos, const std::function<bool(size_t)>& isMain);
};
