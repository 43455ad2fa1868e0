/*
 * Holds the invitation counts and rewards that a window shows, and works out which reward comes
 * next. SetPromotionRewardInfo sorts the rewards and stores the count of invitations.
 * SetInviteRewardInfo uses both to choose the next reward, so it has to run afterwards. The limit
 * for one day is a separate counter, which BeginTodayInvites starts and IsPossibleTodayInvite
 * resets when the day changes.
 */
#include "game/social/friends/CDFriendAdd.h"

#include "core/settings/VtServerConstants.h"
#include "core/text/ReadNumber.h"
#include "engine/base/Format.h"
#include "game/items/slots/VtUICommonItemInfo.h"
#include "game/platform/social/SocialFriendInfo.h"
#include "game/social/friends/VtUIWindowFriendAdd.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_RewardType.h"
#include "generated/enums/Ref_RewardType.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(CDFriendAdd, Context, OBSERVED(CurrentInviteCount), OBSERVED(IsShowPromotionUI), OBSERVED(MaxInviteCount),
         OBSERVED(NextInviteCount), OBSERVED(RewardName), OBSERVED(NextRewardImageUrl), OBSERVED(IsShowUrlLoader),
         FIELD(TodayInviteCount), FIELD(IsDoneRequestPlayUser), FIELD(TotalPlayUser), FIELD(PlayUser_OffSet))

void CDFriendAdd::SetCurrentInviteCount(const int32_t& count) {
    CurrentInviteCountProperty.Set(count);
    SetIsShowPromotionUI(count < VtServerConstants::Get().ORRIN_INVITE_EVENT_MAX());
    // Below the maximum, there is nothing to clear. With a maximum of 30, a count of 29 returns
    // here, and 30 goes on to remove the reward from an open window.
    if (IsShowPromotionUI()) return;
    if (VtUIWindowFriendAdd* window = VtUIMode::WindowFriendAdd().IfShown()) window->ClearInviteReward();
}

int32_t CDFriendAdd::GetCondition(const PromotionReward& reward) {
    return ReadNumber<int32_t>(reward.rewardCondition).value_or(0);
}

void CDFriendAdd::SetPromotionRewardInfo(const List<PromotionReward>& rewards, int64_t invitingCount) {
    // An empty list leaves the earlier rewards and the count as they are.
    if (rewards.IsNone()) return;
    InviteFriendRewardMaster = rewards;
    // GetNextInviteData relies on this ascending order. Rewards with equal conditions keep the
    // order in which they came.
    std::ranges::stable_sort(InviteFriendRewardMaster, {}, GetCondition);
    SetCurrentInviteCount(int32_t(std::clamp<int64_t>(invitingCount, 0, INT32_MAX)));
}

const PromotionReward* CDFriendAdd::GetNextInviteData(int32_t count) const {
    if (InviteFriendRewardMaster.empty()) return nullptr;
    // With conditions 5, 10 and 20, a count of 5 gives the reward for 10. A count of 20 passes the
    // loop and gives the last reward. The pointer refers into the list, so it doesn't survive a
    // new one.
    for (const PromotionReward& reward : InviteFriendRewardMaster)
        if (GetCondition(reward) > count) return &reward;
    return &InviteFriendRewardMaster.back();
}

void CDFriendAdd::SetInviteRewardInfo(VtUICommonItemInfo* panel) {
    SetMaxInviteCount(VtServerConstants::Get().ORRIN_INVITE_EVENT_MAX());
    const PromotionReward* reward = GetNextInviteData(CurrentInviteCount());
    if (!reward) return;
    SetNextInviteCount(GetCondition(*reward));
    if (!NextItemInfo) NextItemInfo = std::make_shared<CDCommonItemInfo>();

    std::string name;
    const Row<DBC_ItemData> item =
        reward->rewardItemId != 0 ? DBC_ItemData::GetData(reward->rewardItemId, true) : nullptr;
    if (item) {
        name = item->GetName();
        if (panel) NextItemInfo->SetItemDataInfo(*panel, item, 1);
    }
    // Used when there is no item or its name is empty, so that the reward still gets a name and an
    // icon.
    if (const Row<DBC_RewardType> kind = DBC_RewardType::GetData(Ref_RewardType::ITEM, true); name.empty() && kind) {
        name = kind->GetName();
        NextItemInfo->SetItemIcon(panel, kind->LargeIcon, kind->AtlasType);
    }
    SetIsShowUrlLoader(!reward->imageUrl.empty());
    if (IsShowUrlLoader()) SetNextRewardImageUrl(reward->imageUrl);
    SetRewardName(reward->rewardAmount > 1 ? Format("{0} x{1}", name, reward->rewardAmount) : name);
    if (panel) panel->SetContext(NextItemInfo);
}

void CDFriendAdd::BeginTodayInvites(int32_t count) {
    TodayInviteCount = count;
    inviteDay = Today();
}

bool CDFriendAdd::IsPossibleTodayInvite() {
    const Date today = Today();
    // Stores today and compares it with the day stored before, so a change of day resets the count
    // once.
    if (std::exchange(inviteDay, today) != today) TodayInviteCount = 0;
    return TodayInviteCount < VtServerConstants::Get().ORRIN_INVITE_DAY_MAX();
}

void CDFriendAdd::ResetOffSet() {
    IsDoneRequestPlayUser = false;
    TotalPlayUser = PlayUser_OffSet = 0;
}

void CDFriendAdd::SortSocialFriendInfo(List<std::shared_ptr<SocialFriendInfo>>& friends) {
    std::ranges::stable_sort(friends, std::greater(), [](const auto& one) { return one->SocialFriendState(); });
}
