// Uploads players' pictures to the image server: profile photos, guild pictures and timeline photos. The game server
// provides the upload URLs for a picture and its thumbnail, and is notified when both are uploaded.
//
// Only one upload can run at a time. Meanwhile, the wait indicator blocks the player's input.
#pragma once

#include "core/state/Singleton.h"

class Texture;

class VtCloudUploadMgr final : public VtSingleton<VtCloudUploadMgr> {
    CLASS_TYPE(VtCloudUploadMgr)

public:
    static constexpr int32_t GuildMark = 6;  // the index of the guild's picture; profile photos have 1 to 5
    static constexpr int ImageSize = 512, ThumbSize = 64;
    static constexpr int JpegQuality = 75;
    static constexpr double SilentSeconds = 20;  // an upload fails after this time without progress

    // The URL of the image server, where the uploaded pictures are. Empty if the game doesn't use the live service.
    const std::string& Domain();

    // Resizes, uploads and registers a picture. Idx is the number of the profile photo, or GuildMark.
    Routine PostProfileImageHttpPut(Ref<Texture> texture, int32_t Idx, bool IsMain);
    // Uploads an encoded picture and its thumbnail, and then registers them with the game server.
    Routine PostProfileImageHttpPut(std::string SaveFileName, std::string SaveThumbnailFileName,
                                    std::string SaveFileData, std::string SaveThumbnailFileData, int32_t Idx,
                                    bool IsMain);
    // Uploads two files from the player's folder, without deleting them. IsCurrentProcessSuccess says whether both have
    // arrived.
    Routine Co_PostImage(std::string SaveFileName, std::string SaveThumbnailFileName);
    // Uploads bytes, and tries again if the connection breaks. Only a 2xx response sets IsCurrentProcessSuccess.
    Routine HttpPutImage(std::string url, std::string Data);
    bool IsCurrentProcessSuccess = false;

    // The upload URLs for the current picture and its thumbnail. They stay empty if the game server sends none.
    std::string UploadUrl, UploadThumbUrl;

    // Caches a newly registered photo under its URL, so that it need not be downloaded.
    void SaveTextureToImageLoader(const std::string& Url);

    // Drops the uploaded pictures that are not registered yet.
    void ForgetPictures();

    // Computes a smaller size for a picture if one of its sides is longer than maxPixelSize. The proportions stay. One
    // side becomes resizePixelSize, but not always the longer side. Returns false if the picture needn't shrink.
    static bool GetResizeValue(int OrignWidth, int OrignHeight, int maxPixelSize, int resizePixelSize, int& ReSizeX,
                               int& ReSizeY);

protected:
    void OnDestroyed() override { ForgetPictures(); }

private:
    Routine AskForAddresses(std::string SaveFileName, std::string SaveThumbnailFileName);

    std::string _Domain;
    Ref<Texture> m_CurrentProfile, m_CurrentProfile_thumb;  // the last upload, until the server has registered it
};
