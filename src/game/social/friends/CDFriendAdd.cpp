#include "game/social/friends/CDFriendAdd.h"

#include "core/settings/VtServerConstants.h"
#include "core/state/VtGameReset.h"
#include "game/platform/social/SocialFriendInfo.h"

DESCRIBE(CDFriendAdd, Context, OBSERVED(CurrentInviteCount), OBSERVED(IsShowPromotionUI), FIELD(TodayInviteCount),
         FIELD(IsDoneRequestPlayUser), FIELD(TotalPlayUser), FIELD(PlayUser_OffSet))

namespace {

std::shared_ptr<CDFriendAdd> instance;

const VtGameReset reset(VtGameReset::Player, [] { instance.reset(); });

}  // namespace

const std::shared_ptr<CDFriendAdd>& CDFriendAdd::Get() {
    if (!instance) instance = std::make_shared<CDFriendAdd>();
    return instance;
}

void CDFriendAdd::SetCurrentInviteCount(const int32_t& count) {
    CurrentInviteCountProperty.Set(count);
    SetIsShowPromotionUI(count < VtServerConstants::Get().ORRIN_INVITE_EVENT_MAX());
}

bool CDFriendAdd::IsPossibleTodayInvite() const {
    return TodayInviteCount < VtServerConstants::Get().ORRIN_INVITE_DAY_MAX();
}

void CDFriendAdd::ResetOffSet() {
    IsDoneRequestPlayUser = false;
    TotalPlayUser = PlayUser_OffSet = 0;
}

void CDFriendAdd::SortSocialFriendInfo(List<std::shared_ptr<SocialFriendInfo>>& friends) {
    std::ranges::stable_sort(friends, std::greater(), [](const auto& one) { return one->SocialFriendState(); });
}
