// The context of the player's own profile popup.
#pragma once

#include "engine/bind/Context.h"
#include "game/player/SharedContext.h"

struct UserProfile;

class CDPopupProfile final : public Context, public SharedContext<CDPopupProfile> {
    CLASS_TYPE(CDPopupProfile)

public:
    // Takes the title and the main photo from the player's profile.
    void SetProfilePopup();

    // Which arrows the photo preview has for a photo (1 to 5) of the player, or of the one whose record is given.
    void SetActiveMoveButton(int32_t CurrentIdx, const UserProfile* FriendProfile);

    OBSERVABLE(bool, IsShowOrrinShareBadge, false)

    // The day's rewards for sharing the title and a photo of the room, and whether the player has had them.
    void SetOrrinShareRewardInfo(int32_t itemId, int32_t amount);
    void SetOrrinRoomShareRewardInfo(int32_t itemId, int32_t amount);
    OBSERVABLE(bool, IsGetDailyBadgeShareReward, false)
    bool IsGetDailyRoomShareReward = false;
};
