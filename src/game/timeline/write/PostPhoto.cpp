/*
 * Turns a picture file into a post's photo and thumbnail, and uploads both. Make reads and decodes
 * the file on a worker, scales the picture to the height FullSizeY, derives the thumbnail from the
 * result, and saves both under a new name in the documents folder. Upload needs a finished Make,
 * because it sends those two file names and gives up without a thumbnail. Make begins with Clear,
 * so a new photo replaces the old one together with its files.
 */
#include "game/timeline/write/PostPhoto.h"

#include "core/files/VtUtilPath.h"
#include "core/scene/VtUtilObject.h"
#include "engine/device/FileWriting.h"
#include "engine/scene/MainThread.h"
#include "game/pictures/PictureFiles.h"
#include "game/platform/UniqueNames.h"
#include "game/platform/VtCloudUploadMgr.h"
#include "game/platform/VtResizeTextureThread.h"
#include "generated/enums/eVtLock.h"
#include "net/PacketWait.h"
#include "net/VtNetwork.h"

namespace {

constexpr int jpegQuality = 80;

// Shared by the worker and the waiting routine. The worker writes the picture before Finish() is
// called, and the routine reads it only after its wait, so no lock is needed.
struct Reading : Operation {
    std::optional<Bitmap> picture;
};

std::shared_ptr<Reading> StartReading(const std::string& filePath) {
    const auto reading = std::make_shared<Reading>();
    const auto read = [reading, filePath] {
        std::string file;
        if (Files::Read(filePath, file) == FileResult::Done)
            reading->picture = PictureFiles::Decode(file, PictureFiles::MaxDevicePixels);
    };
    Workers::Run(read, [reading] { reading->Finish(); });
    return reading;
}

// Returns the largest square from the middle of the picture.
Ref<Texture> ImageCrop(const Texture& source) {
    const int width = source.GetWidth(), height = source.GetHeight(), side = std::min(width, height);
    Ref<Texture> part = Texture::Make(side, side, PixelFormat::Rgb);
    part->Write(0, 0, side, side, source.Read((width - side) / 2, (height - side) / 2, side, side));
    return part;
}

// Scales one side in the ratio to/from, rounding down. A picture of 1920 x 1080 brought to the
// height 1024 gets the width 1820. The minimum of 1 keeps a very narrow picture from losing its
// width altogether.
int Scale(int size, int to, int from) { return std::max(int(float(to) / float(from) * float(size)), 1); }

}  // namespace

Routine PostPhoto::Make(std::string filePath) {
    // Lives until the routine ends, so each early co_return releases it too.
    const PacketWait wait(eVtLock::_MakeFieldCaptureTexture);
    Clear();
    const std::shared_ptr<Reading> reading = StartReading(filePath);
    co_await reading;
    if (!reading->picture) co_return;

    const std::string name = std::to_string(HashForName(VtNetwork::m_userID)) + NewGuid();
    fileName = name + ".jpg";
    thumbnailFileName = name + "_thumb.jpg";
    Ref<Texture> source = Texture::Make(std::move(*reading->picture));
    const auto resizer = VtResizeTextureThread::Make();
    resizer->Init(source.Get(), Scale(source->GetWidth(), FullSizeY, source->GetHeight()), FullSizeY);
    VtUtil::DestroyTexture(source);
    co_await resizer->_ResizeTexture();
    if (!resizer->isSuccess()) co_return;
    resizer->SaveResizedTexture_ToJPG(VtUtil::pathForDocumentsFile(fileName));
    picture = resizer->resizedTexture();
    resizer->ClearResizedTexture();

    const int width = picture->GetWidth(), height = picture->GetHeight();
    // The picture is not enlarged for the thumbnail: 400 x 1024 is cropped directly to 400 x 400.
    // A wider one is first brought to the width 512, so 1820 x 1024 becomes 512 x 288 and is then
    // cropped to 288 x 288.
    if (width <= ThumbnailSize) {
        thumbnail = ImageCrop(*picture);
    } else {
        resizer->SetSize(ThumbnailSize, Scale(height, ThumbnailSize, width));
        co_await resizer->_ResizeTexture();
        // If this second scaling fails, the picture remains but the thumbnail stays null, and
        // Upload then sends nothing.
        if (resizer->isSuccess()) thumbnail = ImageCrop(*resizer->resizedTexture());
    }
    resizer->Release();
    if (thumbnail)
        Files::WriteLater(VtUtil::pathForDocumentsFile(thumbnailFileName), thumbnail->EncodeJpeg(jpegQuality));
}

Routine PostPhoto::Upload() {
    isUploaded = false;
    VtCloudUploadMgr* uploads = VtCloudUploadMgr::Get();
    if (!uploads || !thumbnail) co_return;
    co_await uploads->Co_PostImage(fileName, thumbnailFileName);
    // The manager may have gone during the wait, so it is looked up again instead of using
    // `uploads`.
    isUploaded = VtCloudUploadMgr::IsInstancing() && VtCloudUploadMgr::Get()->IsCurrentProcessSuccess;
}

void PostPhoto::Clear() {
    VtUtil::DestroyTexture(picture);
    VtUtil::DestroyTexture(thumbnail);
    for (std::string* file : {&fileName, &thumbnailFileName})
        if (!file->empty()) Files::Delete(VtUtil::pathForDocumentsFile(std::exchange(*file, {})));
    isUploaded = false;
}
