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

    // The pictures: slots 1 to 5 are the player's photos, 6 is the guild's mark.
    OBSERVABLE(int32_t, MainProfileUrlIdx, 1)
    void SetMainProfileUrl(int32_t idx);
    // Which slots have a picture, and which is the main one. Call it after a picture has changed.
    void SetProfileEnable();
    // The slot that the photo preview shows. Another one goes there with its buttons.
    Observable<int32_t> CurrentSlotIdxProperty{0};
    const int32_t& CurrentSlotIdx() const { return CurrentSlotIdxProperty.Get(); }
    void SetCurrentSlotIdx(const int32_t& idx);
    // Previews the next photo to the left (-1) or right (1), if there is one.
    void MoveProfileUrlIdx(int32_t step);
    // Which arrows the photo preview has for a photo (1 to 5) of the player, or of the one whose record is given.
    void SetActiveMoveButton(int32_t CurrentIdx, const UserProfile* FriendProfile);

    OBSERVABLE(bool, IsShowOrrinShareBadge, false)

    // The day's rewards for sharing the title and a photo of the room, and whether the player has had them.
    void SetOrrinShareRewardInfo(int32_t itemId, int32_t amount);
    void SetOrrinRoomShareRewardInfo(int32_t itemId, int32_t amount);
    OBSERVABLE(bool, IsGetDailyBadgeShareReward, false)
    bool IsGetDailyRoomShareReward = false;
};
