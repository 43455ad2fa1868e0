// Keeps the device's downloaded content in sync with the content server for this version of the game. Start-up runs it
// after the login and before connecting to the game server:
//
//     co_await patcher->Start(patcher->PatchCheck());
//     if (!patcher->EnableDownLoad()) co_return;                 // the player has been told
//     if (patcher->DownLoadFileCount() > 0) {
//         co_await patcher->Start(patcher->ShowDownloadPatchSize());
//         if (patcher->CheckDiskSpace()) patcher->PatchDownStart();   // then wait while IsDownLoading()
//     }
//     ...
//     patcher->Finish();
//
// Several files are downloaded at the same time, and stored in the order of the server's list. The list of stored files
// is saved after every 30 files and at the end, so that the next start continues an interrupted download.
#pragma once

#include "core/diagnostics/VtUtilCrash.h"
#include "core/state/Singleton.h"
#include "engine/device/Http.h"
#include "game/startup/content/PatchFiles.h"

// Why the content can't be updated. The message to the player contains this number.
enum class ePatchFailKind : int32_t {
    CDNIndexFileDownLoad = 10,
    CDNIndexFileRead = 11,
    CDNPatchXmlDownload = 20,
    CDNPatchXmlRead = 21,
    LzmaFileDownload = 30,
    LzmaDecompress = 31,
    PatchFileWrite = 40,
    PatchInfo_ReSetting1 = 50,
    PatchInfo_ReSetting2 = 51,
    AssetBundleManifestObjectIsNull = 60,
    CustomBytesDownLoad = 70
};

class VtPatcher final : public VtSingleton<VtPatcher> {
    CLASS_TYPE(VtPatcher)

public:
    static constexpr int LocalPatchSaveCount = 30;       // how many files are stored before their list is saved again
    static constexpr size_t MostAhead = 8;               // concurrent downloads
    static constexpr int64_t MostBytesAhead = 32 << 20;  // limits the total unpacked size of the concurrent downloads

    // The same as Get.
    static VtPatcher* Instance() { return Get(); }

    // The content server's address for this device. Both functions return the same.
    static std::string CDN_DownLoadUrl();
    static std::string PatchURL() { return CDN_DownLoadUrl(); }
    // The number of the server's current content: "12" for the folder "Patch_12/".
    static std::string PatchVersionNum();

    // Finds out what must be downloaded. Stops the routines and closes the message boxes left from an earlier login.
    Routine PatchCheck();
    // Whether PatchCheck succeeded. If not, a message box is showing, and the game quits when the player confirms it.
    bool EnableDownLoad() const { return mEnableDownLoad; }
    int DownLoadFileCount() const { return int(DownFileinfolist.size()); }
    // Shows the download's size, and waits until the player agrees.
    Routine ShowDownloadPatchSize();
    // Whether the device has as much free space as the server requires.
    bool CheckDiskSpace() const;
    void PatchDownStart() { Start(PatchDown()); }
    // True until the download has succeeded. After a failure, this stays true.
    bool IsDownLoading() const { return isPatching || fDownCompleteCount != nDownNeedFileCount; }
    // The download's progress, from 0 to 1. Also updates fCurDownprogress.
    float GetProgress();
    void Finish() { GetNode().Destroy(); }

    // Lets a developer try out other game data from any address. Does nothing in players' builds.
    Routine LoadCustomBytes(std::string url);

    // Shows a message box that contains `kind` as a number. The game ends when the player confirms the box.
    static void PatchFailedProcess(ePatchFailKind kind);

    // Set when the player changes the quality of the textures. The next check then looks for files of the new quality.
    bool isSwitch_High_Texture = false;

    float TotalFileSize = 0;  // megabytes
    int32_t nDownNeedFileCount = 0;
    int32_t fDownCompleteCount = 0;  // the files stored since LocalFileCheck
    int32_t downSuccessCount = 0;    // how many files this download has stored
    float fCurDownprogress = 0;      // the progress of the oldest running download, from 0 to 1

private:
    void OnCreated() override { Adopt(*this); }
    void OnPause(bool) override { SaveProgress(); }  // the device may end the game during a pause
    void OnQuit() override { SaveProgress(); }
    Routine CheckContent();
    Routine LoadVersionUrl();
    // Finds the stored files that have gone missing or changed since their download.
    Routine VerifyStoredFiles();
    Routine LoadPatchVersionInfo();
    void LocalFileCheck();
    void AddDownFileList(const PatchInfo& info);
    Routine PatchDown();
    Routine DownStart();
    // The download of one file. It is done when the file is unpacked or the download has failed.
    struct Download;
    std::shared_ptr<Download> Ask(const PatchInfo& info);
    Routine Unpack(std::shared_ptr<Download> file);
    void AskAhead();
    // Waits for the oldest running download. After each failure the player is asked whether to try again.
    Routine WaitForFirst();
    std::shared_ptr<FileWriting> StoreFile(Download& file);
    // Waits until a file is written. The game ends if the device can't write it.
    Routine CheckStored(std::string name, std::shared_ptr<FileWriting> writing);
    std::shared_ptr<FileWriting> SaveLocalVersionInfo();
    // Saves the list of the files that the device already has.
    void SaveProgress();
    // Downloads a file from the content server into `webRequest` and waits for it.
    Routine Fetch(std::string url);
    // Asks whether to retry a file; the game quits if the player declines.
    Routine AskForRetry();

    static std::string mVersionPath;  // the server's current content folder; PatchVersionNum needs it after Finish
    std::string LocVersion;           // the folder that the device was last updated from
    PatchFiles::PatchList FtpPatchInfo, LocPatchInfo, DownFileinfolist;
    PatchFiles::Checksums checksums;
    std::set<std::string> damagedFiles;
    std::shared_ptr<HttpRequest> webRequest;
    std::deque<std::shared_ptr<Download>> ahead;  // being downloaded, in the order of DownFileinfolist
    size_t askedCount = 0;                        // how many files of DownFileinfolist have been requested
    int patchSaveCount = 0;
    bool mEnableDownLoad = false;
    bool isPatching = true;
    bool isStopped = false;  // the download can't go on; the player has been told
};
