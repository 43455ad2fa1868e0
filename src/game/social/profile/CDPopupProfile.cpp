#include "game/social/profile/CDPopupProfile.h"

#include "game/NotBuilt.h"

DESCRIBE(CDPopupProfile, Context, OBSERVED(IsGetDailyBadgeShareReward), OBSERVED(IsShowOrrinShareBadge))

void CDPopupProfile::SetProfilePopup() { NotBuilt(); }

void CDPopupProfile::SetActiveMoveButton(int32_t CurrentIdx, const UserProfile* FriendProfile) { NotBuilt(); }

void CDPopupProfile::SetOrrinShareRewardInfo(int32_t itemId, int32_t amount) { NotBuilt(); }

void CDPopupProfile::SetOrrinRoomShareRewardInfo(int32_t itemId, int32_t amount) { NotBuilt(); }
