// Brings players' pictures to the image server: profile photos, guild marks, and photos of the timeline. The game
// server names the addresses to send a picture and its thumbnail to, and is told when both have arrived.
//
// One upload at a time; the waiting sign keeps the player from beginning another.
#pragma once

#include "core/Singleton.h"

class Texture;

class VtCloudUploadMgr final : public VtSingleton<VtCloudUploadMgr> {
    CLASS_TYPE(VtCloudUploadMgr)

public:
    static constexpr int32_t GuildMark = 6;  // in place of one of the five photos
    static constexpr int ImageSize = 512, ThumbSize = 64;
    static constexpr int JpegQuality = 75;

    // The image server's address, which stands before the stored name of every picture. Empty off the live service.
    const std::string& Domain();

    // A new profile photo, 1 to 5, or the guild mark: brought to size, sent, and made known.
    Routine PostProfileImageHttpPut(Ref<Texture> texture, int32_t Idx, bool IsMain);
    // The same for files that are ready.
    Routine PostProfileImageHttpPut(std::string SaveFileName, std::string SaveThumbnailFileName,
                                    std::string SaveFileData, std::string SaveThumbnailFileData, int32_t Idx,
                                    bool IsMain);
    // Sends two files of the player's folder, which stay there.
    Routine Co_PostImage(std::string SaveFileName, std::string SaveThumbnailFileName);
    // Sends bytes. Only an answer of success (2xx) sets IsCurrentProcessSuccess.
    Routine HttpPutImage(std::string url, std::string Data);
    bool IsCurrentProcessSuccess = false;

    // The addresses of the present upload, as the game server gave them; empty when it gave none.
    std::string UploadUrl, UploadThumbUrl;

    // The server has made a new photo known under an address: those who show it needn't load it again.
    void SaveTextureToImageLoader(const std::string& Url);

    // Those that were sent last and aren't known yet.
    void ForgetPictures();

    // The size for a picture that may be so large at most. Whether it is another than its own.
    static bool GetResizeValue(int OrignWidth, int OrignHeight, int maxPixelSize, int resizePixelSize, int& ReSizeX,
                               int& ReSizeY);

protected:
    void OnDestroyed() override { ForgetPictures(); }

private:
    Routine AskForAddresses(std::string SaveFileName, std::string SaveThumbnailFileName);

    std::string _Domain;
    Ref<Texture> m_CurrentProfile, m_CurrentProfile_thumb;  // sent last, until the server has made them known
};
