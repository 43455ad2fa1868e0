// Loads pictures from web addresses, and caches them on disk. Windows use this class through VtUIUrlImageLoader. If
// several widgets show the same picture, they share one texture. It is freed when the last widget has released it.
//
// Worker threads decode downloads and read large files from the cache. Small cached files are read at once on the main
// thread, so that the rows of a list don't flicker.
#pragma once

#include <deque>

#include "core/files/LocalRecords.h"
#include "core/state/Singleton.h"
#include "engine/gfx/Texture.h"
#include "game/pictures/VtImageUrlLoadInfo.h"

struct FileWriting;

class VtUrlImageLoadManager final : public VtSingleton<VtUrlImageLoadManager> {
    CLASS_TYPE(VtUrlImageLoadManager)

public:
    static constexpr int32_t CASHING_IMAGE_DELETE_DAYS = 30;
    static constexpr int32_t MAX_TRY_COUNT = 3;
    static constexpr float RETRY_WAIT_SECONDS = 1.5f;
    static constexpr int64_t ReadAtOnceBytes = 32 << 10;
    double TrySeconds = 15;  // a try ends when nothing has arrived for this long; a slow download may go on

    // Loads a picture, and keeps it until ReleaseImage is called. onFinish gets the loaded picture, or null after a
    // failure or for an empty address.
    void LoadImage(const std::string& url, VtImageUrlLoadInfo::_OnLoadFinish onFinish);
    void ReleaseImage(const std::string& url);

    // Loads a picture for a widget, and passes it to the widget's SetProfileTexture.
    void RegisterUILoader(const std::string& url, VtUIUrlImageLoader* widget, bool useCaching);
    // Releases a picture that RegisterUILoader has loaded for the widget. If IsDeleteKey is true, the next request
    // tries a failed download again.
    void UnRegisterUILoader(const std::string& url, const VtUIUrlImageLoader* widget, bool IsDeleteKey);

    // Downloads a picture into the disk cache for later use. Does nothing if all download slots are in use.
    void ReserveLoadImage(const std::string& url);
    // Takes ownership of `texture`, and uses it as the picture at this address. Call this after uploading a picture, so
    // that the game needn't download it.
    void ApplyURlImageLoadInfo(const std::string& url, Ref<Texture> texture);

    // Whether loading from this address has ended, successfully or not.
    bool IsLoadingFinished(const std::string& url) const;
    Ref<Texture> GetLoadedImage(const std::string& url) const;
    // Frees all loaded textures.
    void TestLoadImageClear();

    // Whether the disk cache has a file for the address. Decodes nothing.
    bool HasCashingImage(const std::string& url) { return FindCashingFile(url) != nullptr; }
    // Returns the picture from the disk cache, or null. A file that can't be decoded is removed.
    Ref<Texture> GetCashingImage(const std::string& url);
    // Writes a picture to the disk cache, unless the cache already has a file for the address.
    void AddCashingImage(const std::string& url, Ref<Texture> texture);

private:
    using Load = std::shared_ptr<VtImageUrlLoadInfo>;
    struct CashingFile : VtImageCashingFileInfo {
        Ref<Texture> Tex;  // null if the picture isn't loaded
    };

    void OnCreated() override;
    void OnFrame() override;
    void OnPause(bool paused) override;
    void OnQuit() override;

    Load Find(const std::string& url) const;
    Load FindOrAdd(const std::string& url, bool useCaching);
    Load FindOrStart(const std::string& url, bool useCaching);
    Routine _LoadImageByFile(Load load, std::string path);
    void AddToLoadImageByWeb(Load load);
    Routine _LoadImageByWeb(Load load);
    Routine _TryDownload(Load load);
    void StartReservedLoading();
    void OnLoadFinished(const Load& load, Ref<Texture> texture);
    void RemoveIfUnused(const Load& load);
    void RemoveLoadedTexture(VtImageUrlLoadInfo& load);

    // The disk cache, in VtUrlImageLoadManagerCache.cpp.
    void LoadCashingImageList();
    void SaveCashingImageList(bool isApplicationQuit);
    CashingFile* FindCashingFile(const std::string& url);
    Ref<Texture> OnCashingFileRead(const std::string& url, std::optional<Bitmap> picture);
    void ListCashingFile(const std::string& url, const std::string& fileName, Ref<Texture> texture);
    static std::string NewFileName(const std::string& url, PixelFormat format);
    std::string GetSaveImageFullPath(const std::string& fileName) const { return CashingFolderPath + "/" + fileName; }

    std::unordered_map<std::string, Load> LoadInfoDic;
    std::deque<Load> m_ReservedLoading;  // downloads that wait for a free slot
    int32_t m_nLoadingCount = 0;

    std::string CashingFolderPath, CashingListXmlFilePath;
    Dict<std::string, CashingFile> CashingFileDic;
    bool IsDirtyCashingImageList = false;
    std::shared_ptr<FileWriting> ListWriting;  // the last write of the cache's index
};
