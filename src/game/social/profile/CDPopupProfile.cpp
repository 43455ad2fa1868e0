#include "game/social/profile/CDPopupProfile.h"

#include "game/NotBuilt.h"

DESCRIBE(CDPopupProfile, Context, OBSERVED(IsGetDailyBadgeShareReward), OBSERVED(IsShowOrrinShareBadge),
         OBSERVED(MainProfileUrlIdx), OBSERVED(CurrentSlotIdx))

void CDPopupProfile::SetProfilePopup() { NotBuilt(); }

void CDPopupProfile::SetMainProfileUrl(int32_t idx) { NotBuilt(); }

void CDPopupProfile::SetProfileEnable() { NotBuilt(); }

void CDPopupProfile::SetCurrentSlotIdx(const int32_t& idx) { NotBuilt(); }

void CDPopupProfile::MoveProfileUrlIdx(int32_t step) { NotBuilt(); }

void CDPopupProfile::SetActiveMoveButton(int32_t CurrentIdx, const UserProfile* FriendProfile) { NotBuilt(); }

void CDPopupProfile::SetOrrinShareRewardInfo(int32_t itemId, int32_t amount) { NotBuilt(); }

void CDPopupProfile::SetOrrinRoomShareRewardInfo(int32_t itemId, int32_t amount) { NotBuilt(); }
