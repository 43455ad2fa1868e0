// The disk cache of downloaded pictures: a folder with the pictures' files, and an index in XML.
#include "core/files/VtUtilPath.h"
#include "core/files/VtXmlFiles.h"
#include "core/settings/Constants.h"
#include "core/time/VtTimeSystem.h"
#include "engine/base/Format.h"
#include "engine/device/FileWriting.h"
#include "game/pictures/PictureFiles.h"
#include "game/pictures/VtUrlImageLoadManager.h"
#include "game/platform/UniqueNames.h"

namespace {

constexpr int JpegQuality = 80;

// Whether a file name from the index is allowed. A damaged index could name a file that is no cached picture.
bool IsPictureName(const std::string& name) {
    // Slashes aren't allowed, so a name can't lead out of the cache folder: "12-ab.jpg" passes,
    // "../a.png" doesn't. This matters because old files from the index get deleted. The parameter
    // is unsigned because std::isalnum has undefined behavior for negative values.
    const auto isPlain = [](unsigned char c) { return std::isalnum(c) || c == '-' || c == '_' || c == '.'; };
    return std::ranges::all_of(name, isPlain) && (name.ends_with(".png") || name.ends_with(".jpg"));
}

}  // namespace

Ref<Texture> VtUrlImageLoadManager::GetCashingImage(const std::string& url) {
    // A texture in memory is returned without checking the disk, and its LastUseTime stays as it
    // is.
    if (const CashingFile* file = CashingFileDic.Find(url); file && file->Tex) return file->Tex;
    const CashingFile* file = FindCashingFile(url);
    return file ? OnCashingFileRead(url, PictureFiles::Read(GetSaveImageFullPath(file->FilePath))) : nullptr;
}

void VtUrlImageLoadManager::AddCashingImage(const std::string& url, Ref<Texture> texture) {
    if (url.empty() || !texture || CashingFileDic.Contains(url)) return;
    // The format decides the file's ending, and the ending decides the encoding below, so name and
    // content agree.
    const std::string name = NewFileName(url, texture->GetFormat());
    Files::WriteLater(GetSaveImageFullPath(name),
                      name.ends_with("png") ? texture->EncodePng() : texture->EncodeJpeg(JpegQuality));
    ListCashingFile(url, name, texture);
}

void VtUrlImageLoadManager::LoadCashingImageList() {
    CashingFolderPath = VtUtil::pathForDocumentsFile(Constants::FOLDER_IMAGECASHING);
    CashingListXmlFilePath = VtUtil::pathForDocumentsFile(Constants::FILE_IMAGECASHING_LIST);
    Files::MakeFolder(CashingFolderPath);
    const auto list = VtNetConstants::LoadXml<VtImageCashingList>(CashingListXmlFilePath);
    if (!list) return;

    // With 30 days, a start on March 31 deletes files last used before the same time on March 1.
    const Date oldest = VtTimeSystem::UtcNow() - std::chrono::days(CASHING_IMAGE_DELETE_DAYS);
    bool hasDeleted = false;
    for (const VtImageCashingFileInfo& file : list->CashingFileInfo) {
        if (file.ImageUrl.empty() || !IsPictureName(file.FilePath)) continue;
        if (file.LastUseTime < oldest) {
            const FileResult result = Files::Delete(GetSaveImageFullPath(file.FilePath));
            hasDeleted |= result == FileResult::Done;
            // If the file couldn't be deleted, its entry stays in the index, so that the next
            // start tries again.
            if (result == FileResult::Done || result == FileResult::Missing) continue;
        }
        CashingFileDic.Set(file.ImageUrl, {file, nullptr});
    }
    if (hasDeleted) SaveCashingImageList(false);
}

void VtUrlImageLoadManager::SaveCashingImageList(bool isApplicationQuit) {
    // Cleared before the entries are copied, so any later change sets it again and leads to
    // another save.
    IsDirtyCashingImageList = false;
    // When quitting with an empty cache, the index file on disk is left as it is.
    if (isApplicationQuit && CashingFileDic.empty()) return;
    VtImageCashingList list;
    // Stores only the VtImageCashingFileInfo part of each entry. Textures aren't saved.
    for (const auto& [url, file] : CashingFileDic) list.CashingFileInfo.push_back(file);
    ListWriting = VtNetConstants::SaveXmlLater(CashingListXmlFilePath, list);
}

// Finds the entry of an address. Drops the entry if its file has vanished.
auto VtUrlImageLoadManager::FindCashingFile(const std::string& url) -> CashingFile* {
    CashingFile* file = CashingFileDic.Find(url);
    if (!file || Files::Exists(GetSaveImageFullPath(file->FilePath))) return file;
    CashingFileDic.Remove(url);
    return nullptr;
}

Ref<Texture> VtUrlImageLoadManager::OnCashingFileRead(const std::string& url, std::optional<Bitmap> picture) {
    // Looks the entry up again, because it may have been dropped while a worker was reading the
    // file. The caller then downloads the picture.
    CashingFile* file = CashingFileDic.Find(url);
    if (!file) return nullptr;
    // Both outcomes change the index: the entry either gets a new LastUseTime or is removed.
    IsDirtyCashingImageList = true;
    if (!picture) {
        Files::Delete(GetSaveImageFullPath(file->FilePath));
        CashingFileDic.Remove(url);
        return nullptr;
    }
    file->LastUseTime = VtTimeSystem::UtcNow();
    // Keeps the texture in the entry, so that later calls to GetCashingImage share it.
    return file->Tex = Texture::Make(std::move(*picture));
}

// Adds a file to the index, even if writing the file has failed. FindCashingFile later removes such entries.
void VtUrlImageLoadManager::ListCashingFile(const std::string& url, const std::string& fileName, Ref<Texture> texture) {
    // Add fails if the address already has an entry. The older file wins, and the new one is
    // deleted so that no unlisted file remains in the folder.
    if (CashingFileDic.Add(url, {{url, fileName, VtTimeSystem::UtcNow()}, std::move(texture)}))
        IsDirtyCashingImageList = true;
    else
        Files::Delete(GetSaveImageFullPath(fileName));
}

// A hash of -42 gives "42-", a new GUID and the ending. The GUID keeps two files for one address
// apart, which ListCashingFile needs when it deletes the newer one. Widening to 64 bits first lets
// std::abs handle -2147483648. Also runs on worker threads, so it must not use the manager's
// state.
std::string VtUrlImageLoadManager::NewFileName(const std::string& url, PixelFormat format) {
    return Format("{0}-{1}.{2}", std::abs(int64_t(HashForName(url))), NewGuid(),
                  format == PixelFormat::Rgba ? "png" : "jpg");
}
