// The context of the player's own profile popup and of the photo preview. The pictures have slots: 1 to 5 are the
// player's photos, 6 is the guild's picture.
#pragma once

#include "game/player/SharedContext.h"
#include "game/social/profile/CDProfilePhotos.h"
#include "generated/enums/Type_AtlasType.h"

struct UserProfile;

class CDPopupProfile final : public CDProfilePhotos, public SharedContext<CDPopupProfile> {
    CLASS_TYPE(CDPopupProfile)

public:
    static constexpr int32_t GuildMarkSlot = 6;

    // Takes the title and the main photo from the player's profile.
    void SetProfilePopup();
    OBSERVABLE(Text, ProfileTitle, "")

    OBSERVABLE(int32_t, MainProfileUrlIdx, 1)
    void SetMainProfileUrl(int32_t idx);
    // Checks again which slots have a picture, and which slot has the main picture. Call it after a picture has
    // changed.
    void SetProfileEnable();
    OBSERVABLE(bool, IsGuildProfile6Url, false)

    // The slot that the photo preview shows. Setting another one updates the preview and its buttons.
    Observable<int32_t> CurrentSlotIdxProperty{0};
    const int32_t& CurrentSlotIdx() const { return CurrentSlotIdxProperty.Get(); }
    void SetCurrentSlotIdx(const int32_t& idx);
    Text GetCurrentUrl() const;
    // Previews the next photo to the left (-1) or right (1), if there is one.
    void MoveProfileUrlIdx(int32_t step);
    // Enables the preview's arrow buttons if there are photos to the left or right of CurrentIdx. Uses the player's own
    // photos if FriendProfile is null.
    void SetActiveMoveButton(int32_t CurrentIdx, const UserProfile* FriendProfile);
    OBSERVABLE(bool, IsShowPreviewButton, false)  // false while the preview shows another player's photo
    OBSERVABLE(bool, IsEmptySlot, false)
    OBSERVABLE(bool, IsEnableGuildButton, false)  // false while the preview shows the guild's picture
    OBSERVABLE(bool, IsEnableMainProfileButton, false)
    OBSERVABLE(bool, IsEnableMoveLeftButton, false)
    OBSERVABLE(bool, IsEnableMoveRightButton, false)

    // The player can get one reward a day for sharing the title, and another for sharing a photo of the game world.
    void SetOrrinShareRewardInfo(int32_t itemId, int32_t amount);
    void SetOrrinRoomShareRewardInfo(int32_t itemId, int32_t amount);
    OBSERVABLE(bool, IsShowOrrinShareBadge, false)
    OBSERVABLE(bool, IsGetDailyBadgeShareReward, false)  // the player has had today's reward for sharing the title
    OBSERVABLE(int32_t, BadgeOrrinShareRewardAmount, 0)
    OBSERVABLE(Type_AtlasType, BadgeOrrinShareIconAtlas, Type_AtlasType{})
    OBSERVABLE(Text, BadgeOrrinShareIconId, "")
    bool IsGetDailyRoomShareReward = false;  // whether the player has received today's reward for sharing a photo
    int32_t RoomShareRewardItemId = 0, RoomShareRewardItemAmount = 0;
};
