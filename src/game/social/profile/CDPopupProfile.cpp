/*
 * Fills the observable values of the profile popup and the photo preview from the player's profile
 * and the guild's picture address. SetProfilePopup leads through SetMainProfileUrl to
 * SetProfileEnable and SetCurrentSlotIdx, so the main slot is stored first and the values that
 * depend on it follow. The photo addresses are read again from the player's profile whenever they
 * are needed, so no copy here can go stale. Slots count from 1 and the arrays from 0, hence the +
 * 1 and - 1 throughout.
 */
#include "game/social/profile/CDPopupProfile.h"

#include "data/text/VtString.h"
#include "game/guild/office/CDGuildOffince.h"
#include "game/pictures/VtUIWindowPopupPhotoPreview.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Ref_GameString.h"
#include "generated/net/player.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(CDPopupProfile, CDProfilePhotos, OBSERVED(ProfileTitle), OBSERVED(MainProfileUrlIdx),
         OBSERVED(IsGuildProfile6Url), OBSERVED(CurrentSlotIdx), OBSERVED(IsShowPreviewButton), OBSERVED(IsEmptySlot),
         OBSERVED(IsEnableGuildButton), OBSERVED(IsEnableMainProfileButton), OBSERVED(IsEnableMoveLeftButton),
         OBSERVED(IsEnableMoveRightButton), OBSERVED(IsShowOrrinShareBadge), OBSERVED(IsGetDailyBadgeShareReward),
         OBSERVED(BadgeOrrinShareRewardAmount), OBSERVED(BadgeOrrinShareIconAtlas), OBSERVED(BadgeOrrinShareIconId))

namespace {

using Photos = std::array<Text, CDPopupProfile::PhotoCount>;

Photos GetMyPhotos() {
    Photos photos;
    // Without a player the texts keep their default value, so callers still get an array of five.
    if (const CDUser* me = CDUser::Mine())
        for (int32_t i = 0; i < std::ssize(photos); ++i) photos[size_t(i)] = me->Profile->GetProfileUrlByIdx(i + 1);
    return photos;
}

// The nearest slot with a photo, searching to the left (-1) or right (1). Returns 0 if there is none.
int32_t FindPhoto(const Photos& photos, int32_t from, int32_t step) {
    // The slot from itself isn't tested. With photos in slots 1 and 4, a search from 4 with step
    // -1 passes 3 and 2 and returns 1, while a search from 4 with step 1 returns 0. The step must
    // not be 0, or the loop would stay on an empty slot for ever.
    for (int32_t idx = from + step; idx >= 1 && idx <= std::ssize(photos); idx += step)
        if (!photos[size_t(idx - 1)].empty()) return idx;
    return 0;
}

}  // namespace

void CDPopupProfile::SetProfilePopup() {
    const CDUser* me = CDUser::Mine();
    if (!me) return;
    // The badge starts hidden, so code that wants to show it must do so after this call.
    SetIsShowOrrinShareBadge(false);
    const Text& title = me->Profile->Title();
    SetProfileTitle(title.empty() ? VtString::Get(Ref_GameString::Profile_No_Title) : title);
    SetMainProfileUrl(me->Profile->MainProfileUrlIdx());
}

void CDPopupProfile::SetMainProfileUrl(int32_t idx) {
    // Must come first: both calls below compare slots with MainProfileUrlIdx.
    SetMainProfileUrlIdx(idx);
    SetProfileEnable();
    SetCurrentSlotIdx(idx);
}

void CDPopupProfile::SetProfileEnable() {
    const Photos photos = GetMyPhotos();
    for (size_t i = 0; i < photos.size(); ++i) SetPhoto(i, !photos[i].empty(), MainProfileUrlIdx() == int32_t(i) + 1);
    // Follows the same rule as the photos' flags: the picture exists and isn't the main one.
    SetIsGuildProfile6Url(!CDGuildOffince::Get()->GuildMarkURL().empty() && MainProfileUrlIdx() != GuildMarkSlot);
}

Text CDPopupProfile::GetCurrentUrl() const {
    const int32_t idx = CurrentSlotIdx();
    if (idx == GuildMarkSlot) return CDGuildOffince::Get()->GuildMarkURL();
    // Any other index, such as the initial 0, gives an empty text.
    return idx >= 1 && idx <= PhotoCount ? GetMyPhotos()[size_t(idx - 1)] : Text("");
}

void CDPopupProfile::SetCurrentSlotIdx(const int32_t& idx) {
    // An index of 0, which stands for no main photo, previews slot 1, and 9 would become 6.
    const int32_t slot = std::clamp(idx, 1, GuildMarkSlot);
    CurrentSlotIdxProperty.Set(slot);
    // GetCurrentUrl reads the slot that was stored just above, so the order matters.
    const Text url = GetCurrentUrl();
    SetIsEmptySlot(url.empty());
    SetIsEnableGuildButton(slot != GuildMarkSlot);
    SetIsEnableMainProfileButton(MainProfileUrlIdx() != slot);
    SetActiveMoveButton(slot, nullptr);
    SetIsShowPreviewButton(true);
    // This also runs if the slot hasn't changed, so setting the same slot again refreshes a shown
    // preview.
    if (VtUIWindowPopupPhotoPreview* preview = VtUIMode::WindowPhotoPreview().IfShown()) preview->SetPreviewUrl(url);
}

void CDPopupProfile::MoveProfileUrlIdx(int32_t step) {
    // If the step isn't -1 or 1, or no photo lies that way, the current slot is set again.
    const int32_t next = std::abs(step) == 1 ? FindPhoto(GetMyPhotos(), CurrentSlotIdx(), step) : 0;
    SetCurrentSlotIdx(next != 0 ? next : CurrentSlotIdx());
}

void CDPopupProfile::SetActiveMoveButton(int32_t CurrentIdx, const UserProfile* FriendProfile) {
    const bool isPhoto = CurrentIdx >= 1 && CurrentIdx <= PhotoCount;  // the last slot has the guild's picture
    const Photos photos =
        FriendProfile ? Photos{FriendProfile->profile1Url, FriendProfile->profile2Url, FriendProfile->profile3Url,
                               FriendProfile->profile4Url, FriendProfile->profile5Url}
                      : GetMyPhotos();
    // FindPhoto skips empty slots, so an arrow is enabled even if the next photo is several slots
    // away.
    SetIsEnableMoveLeftButton(isPhoto && FindPhoto(photos, CurrentIdx, -1) != 0);
    SetIsEnableMoveRightButton(isPhoto && FindPhoto(photos, CurrentIdx, 1) != 0);
}

void CDPopupProfile::SetOrrinShareRewardInfo(int32_t itemId, int32_t amount) {
    SetBadgeOrrinShareRewardAmount(amount);
    // The amount is already set here. For an unknown item, the icon keeps its previous values.
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(itemId, true);
    if (!item) return;
    SetBadgeOrrinShareIconAtlas(item->AtlasType);
    SetBadgeOrrinShareIconId(item->IconId);
}

void CDPopupProfile::SetOrrinRoomShareRewardInfo(int32_t itemId, int32_t amount) {
    // These are plain fields, so no observer is told about a change.
    RoomShareRewardItemId = itemId;
    RoomShareRewardItemAmount = amount;
}
