// Requests for the pictures of the player's profile, and for the guild's picture. Each request remembers its picture's
// index, since the player may be looking at another picture when the reply comes.
#include "game/edit/CDEditMode.h"
#include "game/pictures/VtUIWindowPopupPhotoPreview.h"
#include "game/platform/VtCloudUploadMgr.h"
#include "game/player/CDProfile.h"
#include "game/server/IsLive.h"
#include "game/server/OnSuccess.h"
#include "game/social/profile/CDPopupProfile.h"
#include "game/social/profile/VtRequestProfile.h"
#include "generated/net/guild.h"
#include "generated/net/localaccount.h"
#include "generated/net/player.h"
#include "generated/net/profile.h"
#include "generated/net/session.h"
#include "ui/window/VtUIMode.h"

namespace {

using Preview = VtUIWindowPopupPhotoPreview;

void OnRes_GetImageUploadUrl(CDUser&, const GetImageUploadUrlRes& res) {
    VtCloudUploadMgr* uploads = VtCloudUploadMgr::Get();
    if (!uploads) return;
    // The two addresses belong together and replace those of the previous upload, so an upload has
    // to use them before the next request is answered.
    uploads->UploadUrl = res.uploadUrl;
    uploads->UploadThumbUrl = res.uploadThumbUrl;
}

// Stores the address of a newly uploaded picture. A photo's address goes into the profile, and the address of the
// guild's picture goes into the guild's data. The game then shows its own copy of the picture instead of downloading
// it.
void TakeOver(int32_t idx, const Text& url, bool isMain) {
    // Without an address there is nothing to show or store, so the previous picture stays.
    if (url.empty()) return;
    // The texture is stored under its new address before the preview switches to that address.
    if (VtCloudUploadMgr* uploads = VtCloudUploadMgr::Get()) uploads->SaveTextureToImageLoader(url);
    // This doesn't ask whether the preview is shown, so the new address is passed on even if the
    // player has closed it.
    if (Preview* preview = VtUIMode::WindowPhotoPreview()) preview->UpdateByChangeUrl(idx, url, isMain);
}

// Called if a new picture couldn't be saved. The preview then shows the previous picture again.
void ShowKeptPhoto() {
    CDPopupProfile& slots = *CDPopupProfile::Get();
    // Setting the same slot again is enough: SetCurrentSlotIdx doesn't skip equal values, and it
    // gives the preview the address that is still stored.
    if (VtUIMode::WindowPhotoPreview().IsShown()) slots.SetCurrentSlotIdx(slots.CurrentSlotIdx());
}

void OnRes_SetProfileUrl(CDUser&, const SetProfileImageRes& res, int32_t idx, bool isMain) {
    TakeOver(idx, res.profileImageUri, isMain);
}

void OnRes_SetOrrinProfileUrl(CDUser& me, const SetProfileImageRes& res, int32_t idx, bool isMain) {
    // An empty address would erase the photo that the slot has now.
    if (res.profileImageUri.empty()) return;
    CDProfile& profile = *me.Profile;
    profile.SetProfileUrlByIdx(idx, res.profileImageUri);
    // The main photo's address also changes if the photo in the main slot is replaced. With main
    // slot 2, a new photo for slot 2 goes on even if isMain is false, while one for slot 3 stops
    // here.
    if (!isMain && idx != profile.MainProfileUrlIdx()) return;
    profile.SetMainProfileUrl(res.profileImageUri);
    CDEditMode::Get()->SetMainProfileUrl(res.profileImageUri);
}

void OnRes_SetGuildProfileUrl(CDUser&, const SetMarkImageRes& res) {
    // GuildMark takes the place of a photo's index, and the picture isn't made the main one.
    TakeOver(VtCloudUploadMgr::GuildMark, res.imageUri, false);
}

void OnRes_SetMainProfileUrl(CDUser&, const ChangeMainProfileImageRes& res) {
    // If the reply has no address, the preview isn't touched and the main photo stays as it was.
    Preview* preview = res.mainProfileImageUri.empty() ? nullptr : VtUIMode::WindowPhotoPreview().Get();
    if (preview) preview->UpdateBySetMainProfileUrlByNimbo(res.mainProfileImageUri);
}

void OnRes_DeleteProfileUrl(CDUser& me, const DeleteProfileImageRes& res, int32_t idx) {
    // Read before the preview is updated, since the fallback depends on the main slot from before
    // the deletion.
    const int32_t mainBefore = me.Profile->MainProfileUrlIdx();
    // With main slot 2, deleting photo 2 gives 0, for no main photo, and deleting photo 4 leaves
    // 2.
    const int32_t expected = idx == mainBefore ? 0 : mainBefore;  // used if the reply names no main photo
    const auto mainNow = int32_t(res.mainProfileIndex.ToInt(expected));
    if (Preview* preview = VtUIMode::WindowPhotoPreview()) preview->UpdateByDeleteUrlByNimbo(idx, mainNow);
}

// In the developer mode

void Res_SetProfileUrl(CDUser&, const RES_CHANGE_PROFILE_URL& res) {
    // An empty address means that there is no picture to show. The cast to void drops the result
    // of RequireServer, so that this handler can return in the same statement.
    if (res.Url.empty()) return void(RequireServer());
    if (Preview* preview = VtUIMode::WindowPhotoPreview()) preview->UpdateByChangeUrl(res.Idx, res.Url, false);
}

void Res_SetMainProfileUrl(CDUser&, const RES_SET_MAINPROFILE_IDX& res) {
    // The slot comes from the reply here, so the request doesn't have to bind it to the handler.
    if (Preview* preview = VtUIMode::WindowPhotoPreview()) preview->UpdateBySetMainProfileUrlByClient(res.Idx);
}

void Res_DeleteProfileUrl(CDUser&, const RES_DELETE_PROFILE_URL& res) {
    if (Preview* preview = VtUIMode::WindowPhotoPreview()) preview->UpdateByDeleteUrlByClient(res.Idx);
}

SetProfileImageReq MakeImageRequest(int32_t idx, bool isMain, const std::string& fileName,
                                    const std::string& thumbnailFileName) {
    SetProfileImageReq req;
    // The slot is sent as it is, counted from 1.
    req.profileIndex = idx;
    req.filename = fileName;
    req.thumbFilename = thumbnailFileName;
    req.main = isMain;
    return req;
}

}  // namespace

Routine VtRequest::_GetImageUploadUrl(std::string SaveFileName, std::string SaveThumbnailFileName) {
    const PacketWait wait(eVtLock::CheckOnce);
    // The request has no variant for the developer mode. The addresses are only there once the
    // reply has been handled, so an upload must wait for this routine.
    GetImageUploadUrlReq req;
    req.requestedKey = SaveFileName;
    req.requestedThumbKey = SaveThumbnailFileName;
    co_await VtNetwork::RequestNimbo(req, OnSuccess(OnRes_GetImageUploadUrl));
}

Routine VtRequest::_SetProfileUrl(int32_t Idx, bool IsMain, std::string FileName, std::string ThumbnailFileName) {
    const PacketWait wait(eVtLock::CheckOnce);
    if (IsLive()) {
        // The request contains file names. The address under which the picture can be loaded comes
        // back in the reply.
        const SetProfileImageReq req = MakeImageRequest(Idx, IsMain, FileName, ThumbnailFileName);
        // The request is kept in a variable because its result is needed after the wait. Idx and
        // IsMain are bound now, so the reply applies to this slot whatever the preview shows by
        // then.
        const auto request = VtNetwork::RequestNimbo(req, OnSuccess(OnRes_SetProfileUrl, Idx, IsMain));
        co_await request;
        // The handler only runs after a success, so a failure has to be dealt with here.
        if (!request.IsSuccess()) ShowKeptPhoto();
    } else {
        REQ_CHANGE_PROFILE_URL req;
        // Only the slot is sent; the file names and IsMain aren't used in the developer mode.
        req.Idx = Idx;
        co_await VtNetwork::Request(req, OnSuccessOrOffline(Res_SetProfileUrl));
    }
}

Routine VtRequest::_SetOrrinProfileUrl(int32_t Idx, bool IsMain, std::string FileName, std::string ThumbnailFileName) {
    // Returns before the wait object exists, so the developer mode does nothing at all here.
    if (!IsLive()) co_return;
    const PacketWait wait(eVtLock::CheckOnce);
    const SetProfileImageReq req = MakeImageRequest(Idx, IsMain, FileName, ThumbnailFileName);
    co_await VtNetwork::RequestNimbo(req, OnSuccess(OnRes_SetOrrinProfileUrl, Idx, IsMain));
}

Routine VtRequest::_SetGuildProfileUrl(std::string FileName, std::string ThumbnailFileName) {
    const PacketWait wait(eVtLock::CheckOnce);
    SetMarkImageReq req;
    req.filename = FileName;
    req.thumbFilename = ThumbnailFileName;
    // As in _SetProfileUrl, the result is read after the wait, and a failure brings the previous
    // picture back.
    const auto request = VtNetwork::RequestNimbo(req, OnSuccess(OnRes_SetGuildProfileUrl));
    co_await request;
    if (!request.IsSuccess()) ShowKeptPhoto();
}

Routine VtRequest::_SetMainProfileUrl(int32_t Idx) {
    const PacketWait wait(eVtLock::CheckOnce);
    if (IsLive()) {
        ChangeMainProfileImageReq req;
        req.profileIndex = Idx;
        // This reply names the main photo by its address, the developer mode's reply by its slot.
        // Each handler therefore calls a different update of the preview.
        co_await VtNetwork::RequestNimbo(req, OnSuccess(OnRes_SetMainProfileUrl));
    } else {
        REQ_SET_MAINPROFILE_IDX req;
        req.Idx = Idx;
        co_await VtNetwork::Request(req, OnSuccess(Res_SetMainProfileUrl));
    }
}

Routine VtRequest::_DeleteProfileUrl(int32_t Idx) {
    const PacketWait wait(eVtLock::CheckOnce);
    if (IsLive()) {
        DeleteProfileImageReq req;
        req.profileIndex = Idx;
        // A photo that is already gone counts as a success: an earlier try has deleted it.
        const auto answer = [handler = OnSuccess(OnRes_DeleteProfileUrl, Idx)](Ref_CmdResult cmdResult,
                                                                               DeleteProfileImageRes& res) {
            const bool isGone = cmdResult == Ref_CmdResult::NIMBO_NOTEXISTDATA;
            // The changed result lets the normal handler run, so the photo disappears from the
            // preview as well. If such a reply names no main photo, the fallback in
            // OnRes_DeleteProfileUrl supplies it. Other failures are passed on unchanged.
            return handler.call(isGone ? Ref_CmdResult::SUCCESS : cmdResult, &res, nullptr);
        };
        co_await VtNetwork::RequestNimbo(req, answer);
    } else {
        REQ_DELETE_PROFILE_URL req;
        req.Idx = Idx;
        co_await VtNetwork::Request(req, OnSuccess(Res_DeleteProfileUrl));
    }
}
