// An entry of the friend lists in CDFriend: another player or an NPC, with their relation to the player. Reloading a
// list creates new entries, so a window may still have an old entry.
#pragma once

#include "generated/net/social.h"

class NimboFriendInfo final : public FriendInfo {
public:
    explicit NimboFriendInfo(const FriendInfo& info, bool isRecommend = false);
    // Use this if the server's reply contains the other player's profile, but not the relation.
    NimboFriendInfo(const UserBriefProfile& brief, NimboSocialEntity::RelationType relation, bool isFavorite = false);

    // These come from the full profile if the server sent it, else from the brief one.
    Text playerId() const;
    Text player3Id() const;  // the id on the platform, or the player id if there is none
    Text nickname() const;
    // These come from the brief profile, even if there is a full one.
    int32_t level() const;
    Text profileUrl() const;

    bool IsFavorite() const;
    bool IsBlocked() const;     // by the player
    bool IsFriend() const;      // the player follows this friend
    bool IsBothFollow() const;  // the player and this friend follow each other

    int32_t RemainHeartCount() const;  // how many hearts the player may still take in this friend's home today
    bool IsCanHarvestHeart() const;    // false if the player has reached today's limit for this home or for all homes
    bool IsEatFood() const;            // whether the player has eaten in this friend's home today
    bool IsShowHeartIcon() const { return !IsRecommand && IsCanHarvestHeart(); }
    bool IsShowEatFoodIcon() const { return !IsCanHarvestHeart() && !IsEatFood(); }

    // Whether the friend has played in the last few days.
    bool IsLatelyVisit() const;
    bool IsShowLastVisitVelmoraTime() const;
    // The days since the friend's last visit to the player's home. A new day begins at the daily reset.
    int32_t LastVisitVelmoraDate() const;
    std::string LastVisitVelmoraString() const;

    // Return socialInfo and its contents. If they are missing, create them.
    NimboSocialEntity& SocialInfo();
    NimboSocialContents& SocialContents();

    bool IsRecommand = false;    // recommended by the server; the player doesn't follow them yet
    bool IsOrrinFriend = false;  // also a friend in the messenger
    // Only for messenger friends.
    bool IsAllowMsg = false;         // accepts messages from the game
    bool IsCheckWakeUpTime = false;  // whether the player may already send another wake-up message
    std::string uuid;                // the friend's id in the messenger

private:
    const NimboSocialContents* Contents() const;
    bool IsRelation(NimboSocialEntity::RelationType relation) const;
    void SetMessengerState();

    mutable std::optional<int32_t> VisitVelmoraDate;
};
