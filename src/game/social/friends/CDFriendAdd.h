// The state of the add-friends window: invitation counts, and the position in the messenger's list.
#pragma once

#include "engine/bind/Context.h"
#include "generated/net/reward.h"

class SocialFriendInfo;

class CDFriendAdd final : public Context {
    CLASS_TYPE(CDFriendAdd)

public:
    static const std::shared_ptr<CDFriendAdd>& Get();

    // Friends who joined through the player's invitations. The reward is offered until there are enough.
    const int32_t& CurrentInviteCount() const { return CurrentInviteCountProperty.Get(); }
    void SetCurrentInviteCount(const int32_t& count);
    Observable<int32_t> CurrentInviteCountProperty{0};
    OBSERVABLE(bool, IsShowPromotionUI, false)

    // Today's invitations and wake-up messages, which are limited.
    int32_t TodayInviteCount = 0;
    bool IsPossibleTodayInvite() const;

    // The messenger is asked for its list once while the window is shown. The window resets this when it hides.
    bool IsDoneRequestPlayUser = false;
    int32_t TotalPlayUser = 0, PlayUser_OffSet = 0;
    void ResetOffSet();

    // Sorts in place by SocialFriendInfo::state, the highest first.
    static void SortSocialFriendInfo(List<std::shared_ptr<SocialFriendInfo>>& friends);

    List<PromotionReward> InviteFriendRewardMaster;  // the rewards for invitations; none until they are fetched
};
