// Keeps the device's copy of the downloaded content equal to what the content server has for this version of the game.
// The way through start-up leads it, after the login and before the game server:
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
// One file is in work at a time. Each is replaced whole, and what the device has is written down every 30 files, so a
// download that was broken off goes on where it was.
#pragma once

#include "core/Singleton.h"
#include "core/VtUtilCrash.h"
#include "engine/device/Http.h"
#include "game/startup/content/PatchFiles.h"

enum class Ref_FreeBundleString : int32_t;

// What the player is told when the content can't be brought up to date.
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
    static constexpr int LocalPatchSaveCount = 30;  // files between two writes of what the device has

    // The same as Get.
    static VtPatcher* Instance() { return Get(); }

    // The content server's address for this device, and the number of its present content ("12" of "Patch_12/").
    static std::string CDN_DownLoadUrl();
    static std::string PatchURL() { return CDN_DownLoadUrl(); }
    static std::string PatchVersionNum();

    // Finds out what must be downloaded. Whatever an earlier login has left at work here ends.
    Routine PatchCheck() {
        StopAll();
        return CheckContent();
    }
    // Whether the check went well. If not, a box that ends the game is up.
    bool EnableDownLoad() const { return mEnableDownLoad; }
    int DownLoadFileCount() const { return int(DownFileinfolist.size()); }
    // Tells the player how much it is, and ends when he agrees.
    Routine ShowDownloadPatchSize();
    // Whether the device has as much room as the server asks for.
    bool CheckDiskSpace() const;
    void PatchDownStart() { Start(PatchDown()); }
    // From the patcher's making to the end of the download.
    bool IsDownLoading() const { return isPatching || fDownCompleteCount != nDownNeedFileCount; }
    // The part of the download that is done, from 0 to 1. Brings fCurDownprogress up to date.
    float GetProgress();
    void Finish() { GetNode().Destroy(); }

    // Lets a developer try out other game data from any address. Does nothing in players' builds.
    Routine LoadCustomBytes(std::string url);

    // Shows the box for a failure; the game ends when it is confirmed.
    static void PatchFailedProcess(ePatchFailKind kind);

    // The player has changed the quality of the textures: the next check looks for files of the new one.
    bool isSwitch_High_Texture = false;

    float TotalFileSize = 0;  // megabytes
    int32_t nDownNeedFileCount = 0;
    int32_t fDownCompleteCount = 0;  // since the last check
    int32_t downSuccessCount = 0;    // in this run
    float fCurDownprogress = 0;      // of the present file

private:
    void OnCreated() override { Adopt(*this); }
    Routine CheckContent();
    Routine LoadVersionUrl();
    // Finds the stored files that have gone missing or changed since their download.
    Routine VerifyStoredFiles();
    Routine LoadPatchVersionInfo();
    void LocalFileCheck();
    void AddDownFileList(const PatchInfo& info);
    Routine PatchDown();
    Routine DownStart();
    Routine DownloadFile(PatchInfo info);
    bool SaveLocalPatch();
    bool StoreFile(const PatchInfo& info, const std::string& content);
    // Asks for a file of the content server, which is then `webRequest`, and waits for it.
    Routine Fetch(std::string url);
    // Asks whether to try a file again; the game ends when the player doesn't want to.
    Routine AskForRetry();

    static std::string mVersionPath;  // the folder of the present content, kept also by the next patcher
    std::string LocVersion;           // the one that the device has taken over
    PatchFiles::PatchList FtpPatchInfo, LocPatchInfo, DownFileinfolist;
    PatchFiles::Checksums checksums;
    std::set<std::string> damagedFiles;
    std::shared_ptr<HttpRequest> webRequest;
    int patchSaveCount = 0;
    bool mEnableDownLoad = false;
    bool isPatching = true;
    bool isStopped = false;  // the download can't go on; the player has been told
};
