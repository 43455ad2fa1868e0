// The state of the add-friends window: how many invitations were sent, the rewards for them, and whether the
// player's messenger friends are loaded.
#pragma once

#include "core/state/VtNetworkState.h"
#include "engine/bind/Context.h"
#include "game/player/SharedContext.h"
#include "generated/net/reward.h"

class CDCommonItemInfo;
class SocialFriendInfo;
class VtUICommonItemInfo;

class CDFriendAdd final : public Context, public SharedContext<CDFriendAdd> {
    CLASS_TYPE(CDFriendAdd)

public:
    // How many invitations and wake-up messages the server has counted. At MaxInviteCount, the rewards end.
    const int32_t& CurrentInviteCount() const { return CurrentInviteCountProperty.Get(); }
    void SetCurrentInviteCount(const int32_t& count);
    Observable<int32_t> CurrentInviteCountProperty{0};
    OBSERVABLE(bool, IsShowPromotionUI, false)
    OBSERVABLE(int32_t, MaxInviteCount, 0)

    // Stores the invitation rewards in InviteFriendRewardMaster, sorted by the number of friends that each reward
    // needs.
    void SetPromotionRewardInfo(const List<PromotionReward>& rewards, int64_t invitingCount);
    List<PromotionReward> InviteFriendRewardMaster;
    // Reads from reward.rewardCondition how many friends the reward needs. Returns 0 if the text isn't a number.
    static int32_t GetCondition(const PromotionReward& reward);
    // The first reward that needs more than `count` friends, or else the last reward. Null if there are no rewards.
    const PromotionReward* GetNextInviteData(int32_t count) const;

    // Shows the next reward in the panel, and in the properties below.
    void SetInviteRewardInfo(VtUICommonItemInfo* panel);
    OBSERVABLE(int32_t, NextInviteCount, 0)
    OBSERVABLE(Text, RewardName, "")
    OBSERVABLE(Text, NextRewardImageUrl, "")  // the reward's own picture, if it has one
    OBSERVABLE(bool, IsShowUrlLoader, false)
    std::shared_ptr<CDCommonItemInfo> NextItemInfo;  // the next reward, or null if none is known

    // Today's invitations and wake-up messages, which are limited. A new day begins at midnight UTC.
    int32_t TodayInviteCount = 0;
    void BeginTodayInvites(int32_t count);  // sets TodayInviteCount after the login
    bool IsPossibleTodayInvite();

    bool IsDoneRequestPlayUser = false;              // whether the player's messenger friends are loaded
    int32_t TotalPlayUser = 0, PlayUser_OffSet = 0;  // both are the number of loaded messenger friends
    void ResetOffSet();                              // called when the window hides

    // Sorts in place by SocialFriendInfo::state, the highest first.
    static void SortSocialFriendInfo(List<std::shared_ptr<SocialFriendInfo>>& friends);

private:
    static Date Today() { return VtNetworkState::CalculateServerUtcNow().StartOfDay(); }

    Date inviteDay = Today();  // the day of TodayInviteCount
};
