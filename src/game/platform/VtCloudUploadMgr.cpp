/*
 * Turns a texture into two JPEGs, asks the game server for two upload addresses, puts the bytes
 * there and then registers the file names. The steps report to each other through
 * IsCurrentProcessSuccess, UploadUrl and UploadThumbUrl, which is why two uploads must not
 * overlap. The resized textures stay in the manager after the upload, until
 * SaveTextureToImageLoader hands them to the picture cache or ForgetPictures destroys them.
 */
#include "game/platform/VtCloudUploadMgr.h"

#include "core/files/VtUtilPath.h"
#include "core/state/VtGameReset.h"
#include "core/tasks/VtTask.h"
#include "engine/device/Files.h"
#include "engine/device/Http.h"
#include "engine/gfx/Texture.h"
#include "engine/scene/Clock.h"
#include "game/pictures/VtUrlImageLoadManager.h"
#include "game/pictures/VtUtilPicture.h"
#include "game/platform/UniqueNames.h"
#include "game/platform/VtPlatformMgr.h"
#include "game/platform/VtResizeTextureThread.h"
#include "game/server/IsLive.h"
#include "game/social/profile/VtRequestProfile.h"
#include "generated/enums/eVtLock.h"
#include "net/PacketWait.h"
#include "net/VtNetwork.h"

DESCRIBE_EMPTY(VtCloudUploadMgr, Component)

namespace {

// A name that no other picture has. Its first part is made from the player's id, but doesn't reveal it.
std::string NewName() { return std::to_string(HashForName(VtNetwork::m_userID)) + NewGuid(); }

// Clears the reference as well, so a second call does nothing.
void Drop(Ref<Texture>& texture) {
    if (texture) texture->DestroyLater();
    texture = nullptr;
}

}  // namespace

// When the player's state is reset, the pictures of the previous player go too. The manager is
// touched only if it exists.
static const VtGameReset reset(VtGameReset::Player, [] {
    if (VtCloudUploadMgr::IsInstancing()) VtCloudUploadMgr::Get()->ForgetPictures();
});

void VtCloudUploadMgr::ForgetPictures() {
    Drop(m_CurrentProfile);
    Drop(m_CurrentProfile_thumb);
}

// Keeps the first address that isn't empty. While the option is still empty, each call asks again,
// so an early call does no lasting harm. The static empty string lets the function return a
// reference in offline builds too.
const std::string& VtCloudUploadMgr::Domain() {
    static const std::string none;
    if (!IsLive()) return none;
    if (_Domain.empty()) _Domain = VtPlatformMgr::Option().ImageServerAddress();
    return _Domain;
}

// Limits the width first and then the height that results, taking from the other side in
// proportion. With both limits at 512, 2000x1000 loses 1488 of its width and 1488 / 2 = 744 of its
// height, which gives 512x256. 1000x2000 first becomes 512x1024; the second step then takes 512
// from the height and 0.5 * 512 = 256 from the width, which gives 256x512.
bool VtCloudUploadMgr::GetResizeValue(int OrignWidth, int OrignHeight, int maxPixelSize, int resizePixelSize,
                                      int& ReSizeX, int& ReSizeY) {
    const float ratio = float(OrignWidth) / float(OrignHeight);
    ReSizeX = OrignWidth;
    ReSizeY = OrignHeight;
    if (OrignWidth > maxPixelSize) {
        const int less = OrignWidth - resizePixelSize;
        ReSizeX -= less;
        ReSizeY -= int(std::abs(float(less) / ratio));
    }
    // Tests the height already reduced above, not the original one, so a tall picture can go
    // through both steps.
    if (ReSizeY > maxPixelSize) {
        const int less = ReSizeY - resizePixelSize;
        ReSizeY = resizePixelSize;
        ReSizeX -= int(std::abs(ratio * float(less)));
    }
    return ReSizeX != OrignWidth || ReSizeY != OrignHeight;
}

Routine VtCloudUploadMgr::PostProfileImageHttpPut(Ref<Texture> texture, int32_t Idx, bool IsMain) {
    // Lives until the routine ends, so each early co_return releases the wait as well.
    PacketWait wait(eVtLock::PostProfileImageHttpPut);
    // The flag and the old pictures are cleared before the null check, so that a call without a
    // texture can't leave the result of an earlier upload behind.
    IsCurrentProcessSuccess = false;
    ForgetPictures();
    if (!texture) co_return;
    // Read the size now: the picture may be gone before the thumbnail is made.
    const int sourceWidth = texture->GetWidth(), sourceHeight = texture->GetHeight();
    const auto resizer = VtResizeTextureThread::Make();
    resizer->SetSourceTexture(texture.Get());
    std::string files[2];
    for (const bool isThumb : {false, true}) {
        // Both passes start from the source's size, so the rounding of the large picture doesn't
        // carry over to the thumbnail.
        int width = 0, height = 0;
        const int size = isThumb ? ThumbSize : ImageSize;
        GetResizeValue(sourceWidth, sourceHeight, size, size, width, height);
        // At least one pixel per side, even for an extremely narrow picture.
        resizer->SetSize(std::max(width, 1), std::max(height, 1));
        co_await resizer->_ResizeTexture();
        if (!resizer->isSuccess()) co_return;
        // The bool serves as the index: files[0] is the picture and files[1] the thumbnail.
        files[isThumb] = resizer->resizedTexture()->EncodeJpeg(JpegQuality);
        (isThumb ? m_CurrentProfile_thumb : m_CurrentProfile) = resizer->resizedTexture();
        resizer->ClearResizedTexture();
    }
    resizer->Release();
    const std::string name = NewName();
    co_await PostProfileImageHttpPut(name + ".png", name + "_thumb.png", files[0], files[1], Idx, IsMain);
}

// Clears the old addresses first. If the request brings none, the callers find empty strings and
// skip the upload, instead of sending this picture to the address of the previous one.
Routine VtCloudUploadMgr::AskForAddresses(std::string SaveFileName, std::string SaveThumbnailFileName) {
    UploadUrl.clear();
    UploadThumbUrl.clear();
    IsCurrentProcessSuccess = false;
    co_await VtRequest::_GetImageUploadUrl(SaveFileName, SaveThumbnailFileName);
}

Routine VtCloudUploadMgr::PostProfileImageHttpPut(std::string SaveFileName, std::string SaveThumbnailFileName,
                                                  std::string SaveFileData, std::string SaveThumbnailFileData,
                                                  int32_t Idx, bool IsMain) {
    co_await AskForAddresses(SaveFileName, SaveThumbnailFileName);
    if (!UploadUrl.empty()) co_await HttpPutImage(UploadUrl, std::move(SaveFileData));
    // The thumbnail goes only after the picture has arrived. HttpPutImage resets the flag at its
    // start, so afterwards the flag stands for the thumbnail, and through this condition for the
    // picture too.
    if (IsCurrentProcessSuccess && !UploadThumbUrl.empty())
        co_await HttpPutImage(UploadThumbUrl, std::move(SaveThumbnailFileData));
    // Without an upload address the flag is still false from AskForAddresses, so nothing is
    // registered. The registration is not awaited here, so the routine can end before the server
    // has answered.
    if (IsCurrentProcessSuccess) {
        if (Idx == GuildMark)
            VtTask::Request(VtRequest::_SetGuildProfileUrl(SaveFileName, SaveThumbnailFileName));
        else
            VtTask::Request(VtRequest::_SetProfileUrl(Idx, IsMain, SaveFileName, SaveThumbnailFileName));
    }
    // The local files of these names are deleted whether or not the upload succeeded, so a caller
    // can't repeat it from them.
    Files::Delete(VtUtil::pathForDocumentsFile(SaveFileName));
    Files::Delete(VtUtil::pathForDocumentsFile(SaveThumbnailFileName));
}

Routine VtCloudUploadMgr::Co_PostImage(std::string SaveFileName, std::string SaveThumbnailFileName) {
    IsCurrentProcessSuccess = false;
    std::string image, thumb;
    Files::Read(VtUtil::pathForDocumentsFile(SaveFileName), image);
    Files::Read(VtUtil::pathForDocumentsFile(SaveThumbnailFileName), thumb);
    // Without picture data the routine stops before it asks for addresses, with the flag still
    // false.
    if (image.empty()) co_return;
    co_await AskForAddresses(SaveFileName, SaveThumbnailFileName);
    if (!UploadUrl.empty()) co_await HttpPutImage(UploadUrl, std::move(image));
    if (IsCurrentProcessSuccess && !UploadThumbUrl.empty()) co_await HttpPutImage(UploadThumbUrl, std::move(thumb));
    co_await NextFrame();
}

Routine VtCloudUploadMgr::HttpPutImage(std::string url, std::string Data) {
    PacketWait wait(eVtLock::HttpPutImage);
    IsCurrentProcessSuccess = false;
    const HttpOptions options{.silenceLimit = SilentSeconds, .onlySecure = true};
    double movedAt = Clock::RealTime();
    // A new attempt sends everything from the start, so its progress counts only once it passes
    // this mark. If the first attempt broke at 0.6, a second one that reaches 0.5 doesn't restart
    // the clock. A connection that keeps breaking at the same point therefore can't prolong the
    // upload forever.
    float furthest = 0;  // the largest progress of all attempts
    // Try again if the connection breaks, because it often comes back soon.
    for (bool isCut = true; isCut && Clock::RealTime() - movedAt < SilentSeconds;) {
        // Data is passed without a move because the next attempt needs it again.
        const HttpRequest request = HttpRequest::Put(url, Data, options);
        for (; !request.IsDone(); co_await NextFrame()) {
            if (request.Progress() <= furthest) continue;
            furthest = request.Progress();
            movedAt = Clock::RealTime();
        }
        // Only a broken connection leads to another attempt. A response with an error status, such
        // as 403, ends the loop with the flag false.
        isCut = request.IsCut();
        IsCurrentProcessSuccess = request.Error().empty() && request.Status() >= 200 && request.Status() < 300;
        if (isCut) co_await RealSeconds(1);
    }
    if (IsCurrentProcessSuccess) co_await NextFrame();
}

void VtCloudUploadMgr::SaveTextureToImageLoader(const std::string& Url) {
    if (Url.empty()) return;
    const std::string image = VtUtil::GetProfileImageUrl(Url, true), thumb = VtUtil::GetThumbnailUrl(image);
    VtUrlImageLoadManager* pictures = VtUrlImageLoadManager::Get();
    if (!pictures) return;
    // The exchange hands the texture over and leaves null here, so that a later ForgetPictures
    // can't destroy a picture that the cache is using.
    if (m_CurrentProfile) pictures->ApplyURlImageLoadInfo(image, std::exchange(m_CurrentProfile, nullptr));
    if (m_CurrentProfile_thumb) pictures->ApplyURlImageLoadInfo(thumb, std::exchange(m_CurrentProfile_thumb, nullptr));
}
