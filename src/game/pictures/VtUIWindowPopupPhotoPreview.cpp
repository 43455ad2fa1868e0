/*
 * Shows one picture at a time, either a texture from the device in `image` or a web address
 * through m_UrlLoader, and switching to one releases the other. Setting or deleting a photo only
 * sends a request; the UpdateBy methods apply the accepted change first to the player's CDProfile,
 * then to the slots in CDPopupProfile, and then to the places that show the photo. Uploads and
 * waits run as VtTask routines that can outlast the window, so they hold a Self and test it before
 * use.
 */
#include "game/pictures/VtUIWindowPopupPhotoPreview.h"

#include "core/scene/VtUtilObject.h"
#include "core/tasks/VtTask.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/gfx/Texture.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Touch.h"
#include "game/channel/VtChannelMgr.h"
#include "game/characters/VtObjectHandler.h"
#include "game/characters/VtUICharOuterPosBalloon.h"
#include "game/edit/CDEditMode.h"
#include "game/guild/office/CDGuildOffince.h"
#include "game/guild/office/VtUIWindowGuildOffice.h"
#include "game/hud/VtUIWindowRoomTop.h"
#include "game/pictures/VtUIUrlImageLoader.h"
#include "game/pictures/VtUIWindowPopupImageCrop.h"
#include "game/pictures/VtUIWindowPopupPhotoSelect.h"
#include "game/pictures/VtUtilPicture.h"
#include "game/platform/VtCloudUploadMgr.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/server/IsLive.h"
#include "game/social/profile/CDPopupProfile.h"
#include "game/social/profile/VtRequestProfile.h"
#include "game/social/profile/VtUIWindowPopupFriendProfile.h"
#include "game/social/profile/VtUIWindowPopupProfile.h"
#include "game/timeline/feed/ArticlePlace.h"
#include "generated/enums/eVtLock.h"
#include "generated/enums/Ref_MessageBox.h"
#include "net/PacketWait.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowPopupPhotoPreview, VtUIWindow, FIELD(m_UrlLoader), FIELD(image))
HANDLERS(VtUIWindowPopupPhotoPreview, HANDLER(OnButton_SetMainProfile), HANDLER(OnButton_DeletePicture),
         HANDLER(OnButton_ChangePicture), HANDLER(OnButton_MoveLeft), HANDLER(OnButton_MoveRight))

namespace {

constexpr int32_t GuildMark = CDPopupProfile::GuildMarkSlot;

// Updates the player's main photo in the HUD, above the avatar, in timeline posts and on other players' screens.
void ShowMainPhoto(const CDProfile& profile) {
    // Reads the address from the profile, so callers must change the profile before they call
    // this.
    const Text photo = profile.GetMainProfileUrl();
    if (VtUIWindowRoomTop* hud = VtUIMode::WindowRoomTop()) hud->SetProfileImageToUrl(photo);
    VtObjectHandler* avatar = VtObjectHandler::GetUniqueRoomChar(VtObjectHandler::eDisplay::MyChar);
    if (avatar && avatar->OuterBallon) avatar->OuterBallon->SetProfileIcon(photo, avatar->DisplayType);
    SignMyWords(profile);
    VtChannelMgr::ShowChangesToOthers();
}

void ShowPhotosInProfile() {
    if (VtUIWindowPopupProfile* popup = VtUIMode::WindowProfile().IfShown()) popup->SetProfileUrl();
    CDPopupProfile::Get()->SetProfileEnable();
}

}  // namespace

// IsFriendPopUp, which Step reads, and the flag in CDPopupProfile are set together so that they
// agree.
void VtUIWindowPopupPhotoPreview::ShowOwn(bool isOwn) {
    CDPopupProfile::Get()->SetIsShowPreviewButton(isOwn);
    IsFriendPopUp = !isOwn;
}

void VtUIWindowPopupPhotoPreview::ShowSlot(int32_t idx) {
    ShowOwn(true);
    CDPopupProfile::Get()->SetCurrentSlotIdx(idx);
    ShowWindow();
    SetPreviewUrl(CDPopupProfile::Get()->GetCurrentUrl());
}

void VtUIWindowPopupPhotoPreview::ShowPhotoPreview(const std::string& path, Ref<Texture> texture, bool IsShowWindow) {
    ShowOwn(true);
    // This also cancels the callback of a load in progress, which could otherwise set
    // ResultTexture after the new picture has taken over.
    if (m_UrlLoader) m_UrlLoader->ReleaseLoadedTexture();
    // The texture that is already shown may be passed again without being destroyed. A null
    // texture clears and hides `image`.
    if (CurrentTex != texture) VtUtil::DestroyTexture(CurrentTex);
    imgPath = path;
    CurrentTex = texture;
    VtUtil::SetTexture(image.Get(), texture);
    VtUtil::SetActive(image.Get(), bool(texture));
    SetContext(CDPopupProfile::Get());
    if (IsShowWindow) ShowWindow();
}

void VtUIWindowPopupPhotoPreview::ShowFriendPhotoPreview(const Text& Url) {
    ShowOwn(false);
    ShowWindow();
    SetPreviewUrl(Url);
    VtTask::StartRoutine(_WaitForPicture(this));
}

void VtUIWindowPopupPhotoPreview::SetPreviewUrl(const Text& Url) {
    VtUtil::DestroyTexture(CurrentTex);
    VtUtil::SetActive(image.Get(), false);
    CurrentUrl = Url;
    // Reset before the load starts, because a callback that runs during the call would otherwise
    // have its result overwritten.
    ResultTexture = nullptr;
    IsFinish = false;
    VtUtil::SetProfileImage(Url, m_UrlLoader.Get(), nullptr, false, true,
                            {this,
                             [this](Ref<Texture> texture) {
                                 // After a failure the texture is null but IsFinish is still true,
                                 // so _WaitForPicture ends at once instead of running into the
                                 // time limit.
                                 IsFinish = true;
                                 ResultTexture = texture;
                             }},
                            true);
    SetContext(CDPopupProfile::Get());
}

// Locks the screen until the photo has loaded, or until MaxLockSeconds have passed.
Routine VtUIWindowPopupPhotoPreview::_WaitForPicture(Self self) {
    const PacketWait wait(eVtLock::CheckOnce);
    // Unscaled time, so slowed or paused game time doesn't stretch the limit. The loop also ends
    // if the window is hidden or gone.
    const double end = Clock::UnscaledTime() + MaxLockSeconds;
    while (self && self->IsShowWindow() && !self->IsFinish && Clock::UnscaledTime() < end) co_await NextFrame();
}

void VtUIWindowPopupPhotoPreview::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    VtUtil::DestroyTexture(CurrentTex);
    VtUtil::SetTexture(image.Get(), nullptr);
    if (m_UrlLoader) m_UrlLoader->ReleaseLoadedTexture();
    ShowOwn(true);
}

void VtUIWindowPopupPhotoPreview::OnDestroyed() {
    VtUtil::DestroyTexture(CurrentTex);
    VtUtil::DestroyTexture(CropTexture2DByEditor);
    VtUIWindow::OnDestroyed();
}

// The buttons

void VtUIWindowPopupPhotoPreview::OnButton_SetMainProfile() {
    VtTask::Request(VtRequest::_SetMainProfileUrl(CDPopupProfile::Get()->CurrentSlotIdx()));
}

void VtUIWindowPopupPhotoPreview::OnButton_DeletePicture() {
    if (Touch::Current().isSecond) return;  // the second tap of a double tap would delete the next photo, too
    VtTask::Request(VtRequest::_DeleteProfileUrl(CDPopupProfile::Get()->CurrentSlotIdx()));
}

void VtUIWindowPopupPhotoPreview::OnButton_ChangePicture() {
    if (IsDeveloperMode())  // the local server chooses a picture itself
        VtTask::Request(VtRequest::_SetProfileUrl(CDPopupProfile::Get()->CurrentSlotIdx(), false, "", ""));
    if (!IsLive()) return;
    if (VtUIWindowPopupPhotoSelect* select = VtUIMode::WindowPhotoSelect()) select->ShowPhotoSelect();
    CloseWindow();
}

void VtUIWindowPopupPhotoPreview::Step(int32_t step) {
    // The player's own slots take the signed step, while the friend popup takes a direction: true
    // for the right arrow.
    if (!IsFriendPopUp) return CDPopupProfile::Get()->MoveProfileUrlIdx(step);
    if (VtUIWindowPopupFriendProfile* popup = VtUIMode::WindowFriendProfile()) popup->MoveProfileFriendButton(step > 0);
}

// Uploading pictures

void VtUIWindowPopupPhotoPreview::UploadImage(const std::string& path, Ref<Texture> texture) {
    ShowPhotoPreview(path, texture, true);
    const CDUser* me = CDUser::Mine();
    if (!texture || !me) return;
    // The slot is fixed now, because the player can move to another one during the upload.
    const int32_t idx = CDPopupProfile::Get()->CurrentSlotIdx();
    // The picture becomes the main photo if it replaces the main one or if the profile has no
    // photo yet, but never if it is the guild's picture. A first photo in an ordinary slot gives
    // true, the guild's slot false.
    const bool isMain = idx == me->Profile->MainProfileUrlIdx() || me->Profile->IsEmptyProfileUrl();
    VtTask::StartRoutine(_Upload(this, texture, idx, isMain && idx != GuildMark));
}

Routine VtUIWindowPopupPhotoPreview::_Upload(Self self, Ref<Texture> texture, int32_t idx, bool isMain) {
    VtCloudUploadMgr* uploads = VtCloudUploadMgr::Get();
    if (!uploads) co_return;
    co_await uploads->PostProfileImageHttpPut(texture, idx, isMain);
    co_await NextFrame();
    // The manager can vanish during the waits, so it is looked up again. The code below handles
    // only a failed upload.
    if (!VtCloudUploadMgr::IsInstancing() || VtCloudUploadMgr::Get()->IsCurrentProcessSuccess) co_return;
    const Ref<Texture> copy = texture ? texture->Copy(false) : nullptr;  // SetCurrentSlotIdx destroys the texture
    // Goes back to the slot of this upload, in case the player has moved on, because a new upload
    // from the crop window uses the current slot.
    CDPopupProfile::Get()->SetCurrentSlotIdx(idx);
    if (self) self->CloseWindow();
    VtUIWindowPopupImageCrop* crop = copy ? VtUIMode::WindowImageCrop().Get() : nullptr;
    if (crop) crop->ShowImageCrop("", copy);  // lets the player send the picture again
    VtUIWindowPopupPhotoSelect::ProcessByAfterUpload(false);
}

void VtUIWindowPopupPhotoPreview::UploadImage(const std::string& UploadUrl) {
    ShowPhotoPreview("", nullptr, true);
    SetPreviewUrl(UploadUrl);
    VtTask::StartRoutine(_CropUrl(this));
}

Routine VtUIWindowPopupPhotoPreview::_CropUrl(Self self) {
    // Waits at most MaxLockSeconds, so ResultTexture is null after a failure and also if the photo
    // is late.
    co_await _WaitForPicture(self);
    if (!self) co_return;
    VtUIWindowPopupImageCrop* crop = self->ResultTexture ? VtUIMode::WindowImageCrop().Get() : nullptr;
    // The crop window destroys the texture it gets, so it needs a copy of the loader's. The copy
    // is made before CloseWindow, because hiding this window releases the loaded picture.
    if (crop)
        crop->ShowImageCrop("", self->ResultTexture->Copy(false));
    else
        VtUIWindowPopupPhotoSelect::ProcessByAfterUpload(false);
    self->CloseWindow();
}

// Changes that the server has accepted

void VtUIWindowPopupPhotoPreview::UpdateByChangeUrl(int32_t Idx, const Text& Url, bool IsMain) {
    CDPopupProfile& slots = *CDPopupProfile::Get();
    CDUser* me = CDUser::Mine();
    if (!me) return;
    CDProfile& profile = *me->Profile;
    // With photo downloads off, the new photo is shown from memory: an empty frame would look like a failure.
    const bool isLoaded = !m_UrlLoader || m_UrlLoader->isDownloadProfileImageOn();
    // Takes the texture out of CurrentTex, because SetCurrentSlotIdx below would destroy it.
    // ShowPhotoPreview gives it back afterwards.
    const Ref<Texture> picture = isLoaded ? nullptr : std::exchange(CurrentTex, nullptr);
    ShowOwn(true);
    profile.SetProfileUrlByIdx(Idx, Url);
    if (Idx == GuildMark) {
        CDGuildOffince::Get()->SetGuildMarkURL(Url);
        if (VtUIWindowGuildOffice* office = VtUIMode::WindowGuildOffice().IfShown()) office->UpdateGuildOfficeUI();
    } else if (IsMain || Idx == profile.MainProfileUrlIdx()) {
        // The main address is set separately from the slot's, so it must follow when the main slot
        // gets a new photo, even if IsMain is false.
        profile.SetMainProfileUrl(Url);
        slots.SetMainProfileUrl(profile.MainProfileUrlIdx());
        ShowMainPhoto(profile);
    }
    slots.SetCurrentSlotIdx(Idx);
    // Passes false, so a window that the player has closed isn't opened again.
    if (picture) ShowPhotoPreview(imgPath, picture, false);
    ShowPhotosInProfile();
}

void VtUIWindowPopupPhotoPreview::UpdateBySetMainProfileUrlByNimbo(const Text& MainProfileUrl) {
    CDUser* me = CDUser::Mine();
    if (!me) return;
    // Here the server names an address, and the profile is asked for the slot only after the
    // change. UpdateBySetMainProfileUrlByClient gets the slot instead and leaves the address to
    // the profile.
    me->Profile->SetMainProfileUrl(MainProfileUrl);
    CDPopupProfile::Get()->SetMainProfileUrl(me->Profile->MainProfileUrlIdx());
    ShowMainPhoto(*me->Profile);
    VtString::MsgBox(Ref_MessageBox::Profile_Image_Change);
}

void VtUIWindowPopupPhotoPreview::UpdateBySetMainProfileUrlByClient(int32_t Idx) {
    CDUser* me = CDUser::Mine();
    if (!me) return;
    me->Profile->ChangeMainProfileUrlByIdx(Idx);
    CDPopupProfile::Get()->SetMainProfileUrl(Idx);
    ShowMainPhoto(*me->Profile);
    VtString::MsgBox(Ref_MessageBox::Profile_Image_Change);
}

void VtUIWindowPopupPhotoPreview::UpdateByDeleteUrlByNimbo(int32_t Idx, int32_t CurrentMainProfileUrlIdx) {
    CDUser* me = CDUser::Mine();
    if (!me) return;
    CDProfile& profile = *me->Profile;
    profile.SetProfileUrlByIdx(Idx, "");
    // If slot 2 is deleted and the server names slot 1, the photo of slot 1 becomes the main one
    // and the window stays open. If it names 0, the main address is emptied and the window closes
    // at the end.
    if (CurrentMainProfileUrlIdx != 0)
        profile.ChangeMainProfileUrlByIdx(CurrentMainProfileUrlIdx);
    else
        profile.SetMainProfileUrl("");
    CDPopupProfile::Get()->SetMainProfileUrl(profile.MainProfileUrlIdx());
    ShowMainPhoto(profile);
    ShowPhotosInProfile();
    VtString::MsgBox(Ref_MessageBox::Profile_Image_Delete);
    if (CurrentMainProfileUrlIdx == 0) CloseWindow();
}

void VtUIWindowPopupPhotoPreview::UpdateByDeleteUrlByClient(int32_t Idx) {
    CDUser* me = CDUser::Mine();
    if (!me) return;
    CDProfile& profile = *me->Profile;
    // The main address is emptied only if the deleted slot was the main one. No other photo moves
    // up, and the window closes in either case, unlike in UpdateByDeleteUrlByNimbo.
    if (Idx == profile.MainProfileUrlIdx()) profile.SetMainProfileUrl("");
    profile.SetProfileUrlByIdx(Idx, "");
    CDPopupProfile::Get()->SetMainProfileUrl(profile.MainProfileUrlIdx());
    ShowMainPhoto(profile);
    ShowPhotosInProfile();
    VtString::MsgBox(Ref_MessageBox::Profile_Image_Delete);
    CloseWindow();
}
