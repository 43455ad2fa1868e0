/*
 * Brings the device's stored content to the server's current version, in two stages. The check
 * reads the server's version folder, verifies the stored files, and compares the server's list
 * with the local one to fill DownFileinfolist. The download then works through that list: requests
 * run ahead in a queue, worker threads unpack, and files are stored in list order. It must follow
 * the check, which sets the list and the counts that progress is measured by. A failed check
 * leaves mEnableDownLoad false, and a failed download sets isStopped, which the waiting routines
 * test after each wait.
 */
#include "game/startup/content/VtPatcher.h"

#include "core/files/VtUtilPath.h"
#include "core/settings/VtServerConstants.h"
#include "core/text/Without.h"
#include "core/time/VtTimeSystem.h"
#include "data/store/VtGameDataMgr.h"
#include "data/text/VtString.h"
#include "engine/device/Compress.h"
#include "engine/device/Device.h"
#include "engine/device/FileWriting.h"
#include "engine/device/Services.h"
#include "engine/scene/MainThread.h"
#include "game/platform/VtInfoDeskOption.h"
#include "game/platform/VtPlatformMgr.h"
#include "game/startup/content/VtLoadAsset.h"
#include "game/startup/screens/CDLoading.h"
#include "generated/enums/Ref_FreeBundleString.h"
#include "generated/enums/Type_MessageBoxResult.h"
#include "ui/common/MessageBoxAnswers.h"
#include "ui/common/VtUIGlobalCommon.h"
#include "ui/common/VtUIMessageBox.h"

DESCRIBE_EMPTY(VtPatcher, Component)

std::string VtPatcher::mVersionPath;

namespace {

constexpr int64_t LongestBundle = int64_t(1) << 30;  // the greatest size of an unpacked file, in bytes

void ShowTip(const std::string& text) { CDLoading::Get()->SetTipDesc(text); }

// Says why a request failed. Empty if the request succeeded.
std::string GetProblem(const HttpRequest& request) {
    // A transport error comes first. Without one, only status 200 to 299 counts as success: 204
    // gives an empty text, 404 gives "The server answers with status 404".
    if (!request.Error().empty()) return request.Error();
    const bool isGood = request.Status() >= 200 && request.Status() < 300;
    return isGood ? "" : "The server answers with status " + std::to_string(request.Status());
}

// False while the common UI doesn't exist, so WhileOpen then returns at once instead of waiting
// for a box that can't be there.
bool IsOpen(Ref_FreeBundleString id) {
    return VtUIGlobalCommon::IsInstancing() && VtUIGlobalCommon::Get() && VtUIGlobalCommon::Get()->IsHaveMsgBox(id);
}

// Closes message boxes that an earlier login has left open. Nobody waits for the answers any more, and the questions
// may be outdated.
void CloseQuestions() {
    for (const Ref_FreeBundleString id :
         {Ref_FreeBundleString::Game_Update, Ref_FreeBundleString::Patch_Failed_Network})
        if (IsOpen(id)) VtUIGlobalCommon::Get()->GetMsgBox(id)->CloseMsgBox();
}

// Waits until no message box with this text is open. The game can't show two boxes with the same text at the same time.
Routine WhileOpen(Ref_FreeBundleString id) {
    while (IsOpen(id)) co_await NextFrame();
}

// Shows a message box, and quits the game when the player confirms the box. Does nothing if the same box is open
// already. If the box can't be shown, the game quits at once.
void ShowLastBox(Ref_FreeBundleString id, const std::string& addString = {}) {
    const bool isShown = VtString::MsgBoxAddString(id, addString, OnOkYes(VtUtil::ApplicationQuit));
    if (!isShown && !IsOpen(id)) VtUtil::ApplicationQuit();
}

// The player's answer to a message box. A routine can wait for it.
class BoxAnswer : public Operation {
public:
    // The default result is OkYes, so a caller that only looks at `result` treats a refused box as
    // agreement. A caller that needs real consent must test isRefused too.
    bool isRefused = false;  // the box couldn't be shown, so the player gave no answer
    Type_MessageBoxResult result = Type_MessageBoxResult::OkYes;
};

// Asks the player with a message box. `show` opens the box, or returns null if this fails.
template <class Show>
std::shared_ptr<BoxAnswer> AskPlayer(Show show) {
    // The handler holds its own reference to the answer, because the player may answer long after
    // this function has returned.
    auto answer = std::make_shared<BoxAnswer>();
    const auto answered = [answer](VtUIMessageBox*, Type_MessageBoxResult result) {
        answer->result = result;
        answer->Finish();
    };
    // Without a box nobody calls the handler, so finish here. Otherwise the waiting routine would
    // never continue.
    answer->isRefused = !show(answered);
    if (answer->isRefused) answer->Finish();
    return answer;
}

// The latest step in handling a file, such as "write", and its result. The report of a failure names the step.
struct FileStep {
    const char* name = "";
    FileResult result = FileResult::Done;
    // Returns whether the step succeeded. Calls joined with && therefore stop at the first
    // failure, and `name` and `result` still describe it: if "write" succeeds and "read" fails,
    // the name is "read".
    bool Take(const char* step, FileResult now) {
        name = step;
        result = now;
        return now == FileResult::Done;
    }
};

// Full storage is something the player can solve, so it gets its own message and no crash report.
// `kind` is shown for the other failures only.
void ReportFileFailure(const std::string& title, const FileStep& step, ePatchFailKind kind) {
    if (step.result == FileResult::StorageFull) {
        ShowLastBox(Ref_FreeBundleString::NOT_ENOUGH_STORAGE);
        return;
    }
    VtUtil::Crash_Exception(title, "The device doesn't take the file", 2);
    VtPatcher::PatchFailedProcess(kind);
}

}  // namespace

// While IsInReview holds, both platforms use the same address. Otherwise each has its own. Other
// platforms get an empty address.
std::string VtPatcher::CDN_DownLoadUrl() {
    const VtInfoDeskOption& addresses = VtPlatformMgr::Option();
    switch (Device::Get().platform) {
        case DevicePlatform::Android:
            return addresses.IsInReview() ? addresses.CDNAddress : addresses.CDNAddress1;
        case DevicePlatform::IPhone:
            return addresses.IsInReview() ? addresses.CDNAddress : addresses.CDNAddress2;
        default:
            return "";
    }
}

std::string VtPatcher::PatchVersionNum() { return Without(Without(mVersionPath, "Patch_"), "/"); }

// Leaves the finished request in webRequest, from where the caller takes it. Only one Fetch may
// run at a time, because they all share that member. Success isn't checked here: callers pass the
// request to GetProblem.
Routine VtPatcher::Fetch(std::string url) {
    HttpOptions options;
    options.onlySecure = true;  // so that nobody can change the data on its way
    // The loop watches this local reference, so it stays valid even if webRequest is emptied or
    // replaced meanwhile.
    const auto request = webRequest = std::make_shared<HttpRequest>(HttpRequest::Get(url, options));
    fCurDownprogress = 0;
    while (!request->IsDone()) co_await NextFrame();
}

Routine VtPatcher::PatchCheck() {
    // Stop the routines before clearing the queue: a download left from an earlier login would
    // otherwise go on and read the front of an empty `ahead`.
    StopAll();
    ahead.clear();
    CloseQuestions();
    return CheckContent();
}

// Ends in one of three ways: mEnableDownLoad is false after a failure, true with an empty list if
// the device is up to date, or true with the files that LocalFileCheck has found.
Routine VtPatcher::CheckContent() {
    DownFileinfolist.clear();
    isStopped = false;
    ShowTip(VtString::Get(Ref_FreeBundleString::Loading_FileCheck));
    // Lets the frame with the new tip finish before the work begins.
    co_await EndOfFrame();
    co_await LoadVersionUrl();
    if (isStopped || mVersionPath.empty()) {
        mEnableDownLoad = false;
        co_return;
    }
    // If no version is saved, LocVersion keeps its value from this session. That is why
    // LocalFileCheck clears it as well when it deletes the saved version.
    if (std::string applied = PatchFiles::LoadLocalPatchVersion(); !applied.empty()) LocVersion = applied;
    co_await VerifyStoredFiles();
    // The server's list can be skipped only if all three conditions hold. With the same version
    // but one damaged bundle, for example, the list is still needed, because it tells which
    // version and size that file must have.
    if (LocVersion == mVersionPath && !isSwitch_High_Texture && damagedFiles.empty()) {
        mEnableDownLoad = true;
        co_return;
    }
    co_await LoadPatchVersionInfo();
    if (mEnableDownLoad) LocalFileCheck();
    // Reset this only now, because LocalFileCheck reads it to decide whether to save the version
    // again.
    isSwitch_High_Texture = false;
}

Routine VtPatcher::LoadVersionUrl() {
    const std::string version = Services::Get().application->GetConfiguration().appVersion;
    const char* platform = Device::Get().platform == DevicePlatform::Android  ? "android."
                           : Device::Get().platform == DevicePlatform::IPhone ? "ios."
                                                                              : nullptr;
    // For version 1.4.0 on Android, this is "android.1.4.0", and the file requested is
    // "android.1.4.0.index". The same name serves for the temporary file below.
    const std::string indexName = platform ? platform + version : "";
    // The time makes the address different from second to second, so that a cache on the way
    // doesn't answer with an old index.
    const double seconds = std::chrono::duration<double>(VtTimeSystem::UtcNow() - VtTimeSystem::MinValue).count();
    const std::string url =
        CDN_DownLoadUrl() + indexName + ".index?ts=" + std::to_string(int64_t(std::nearbyint(seconds)));
    co_await Fetch(url);
    const std::shared_ptr<HttpRequest> answer = std::exchange(webRequest, nullptr);
    if (const std::string problem = GetProblem(*answer); !problem.empty()) {
        LogError("The version of the content can't be read: " + problem);
        // An empty mVersionPath isn't enough to signal this failure: the member is static and may
        // still hold the folder from an earlier login.
        isStopped = true;
        PatchFailedProcess(ePatchFailKind::CDNIndexFileDownLoad);
        co_return;
    }

    const std::string path = VtUtil::pathForDocuments() + "/" + indexName;
    std::string text;
    // The steps run in order and stop at the first failure, so the report below can name the step
    // that failed.
    FileStep step;
    const bool isRead =
        step.Take("write", Files::Write(path, answer->Body())) && step.Take("read", Files::Read(path, text));
    // Builds the folder name with its closing slash: the text "Patch_12" with a line break becomes
    // "Patch_12/". Later addresses are formed by appending a file name directly.
    if (isRead) mVersionPath = Without(text + "/", "\n");
    if (isRead && step.Take("delete", Files::Delete(path))) co_return;
    ReportFileFailure(
        Format("VtPatcher.LoadVersionUrl [ Error. url = {0}, outpath = {1}, step = {2} ]", url, path, step.name), step,
        ePatchFailKind::CDNIndexFileRead);
}

// Checks the files on a worker thread. The worker gets copies of the folder, the list and the
// checksums, so it touches no members. The result goes into damagedFiles only after the wait.
Routine VtPatcher::VerifyStoredFiles() {
    struct Check : Operation {
        std::set<std::string> damaged;
    };
    // Shared by the worker and this routine, so that it stays valid for the worker even if StopAll
    // ends the routine.
    const auto check = std::make_shared<Check>();
    checksums = PatchFiles::LoadChecksums();
    Workers::Run([check, folder = VtUtil::pathForDocuments(), list = PatchFiles::LoadLocalPatch(),
                  known = checksums] { check->damaged = PatchFiles::FindDamaged(folder, list, known); },
                 [check] { check->Finish(); });
    co_await check;
    damagedFiles = std::move(check->damaged);
}

Routine VtPatcher::LoadPatchVersionInfo() {
    // Start from failure: only a completely parsed list sets mEnableDownLoad, so each early exit
    // below leaves it false.
    FtpPatchInfo.clear();
    mEnableDownLoad = false;
    co_await Fetch(CDN_DownLoadUrl() + mVersionPath + "Patch.xml");
    const std::shared_ptr<HttpRequest> answer = std::exchange(webRequest, nullptr);
    if (const std::string problem = GetProblem(*answer); !problem.empty()) {
        LogError("The list of the content can't be read: " + problem);
        PatchFailedProcess(ePatchFailKind::CDNPatchXmlDownload);
        co_return;
    }

    fCurDownprogress = 1;
    const std::string path = VtUtil::pathForDocuments() + "/Patch.xml";
    std::string text;
    FileStep step;
    if (step.Take("write", Files::Write(path, answer->Body())) && step.Take("read", Files::Read(path, text))) {
        std::string error;
        try {
            FtpPatchInfo = PatchFiles::PatchInfo_ReSetting(PatchFiles::Read(text), "FtpPatch");
            // Reached only if neither call above has thrown.
            mEnableDownLoad = true;
        } catch (const std::exception& thrown) {
            error = thrown.what();
        }
        // The text is in memory by now, so the temporary file goes whether or not parsing
        // succeeded.
        Files::Delete(path);
        if (mEnableDownLoad) co_return;
        VtUtil::Crash_Exception(
            Format("VtPatcher.LoadPatchVersionInfo [ Error. filePath = {0}, step = {1} ]", path, "parse"), error, 2);
        PatchFailedProcess(ePatchFailKind::CDNPatchXmlRead);
        co_return;
    }
    ReportFileFailure(Format("VtPatcher.LoadPatchVersionInfo [ Error. filePath = {0}, step = {1} ]", path, step.name),
                      step, ePatchFailKind::CDNPatchXmlRead);
}

// Compares the server's list with the stored files and queues those that are missing, outdated or
// of the wrong size. It relies on FtpPatchInfo and damagedFiles, so it must run after both have
// been loaded.
void VtPatcher::LocalFileCheck() {
    TotalFileSize = 0;
    fDownCompleteCount = 0;
    LocPatchInfo = PatchFiles::LoadLocalPatch();
    // Without their entries, damaged files count as missing and are downloaded again. The next
    // saved list doesn't claim them either, until they are stored anew.
    std::erase_if(LocPatchInfo, [this](const PatchInfo& info) { return damagedFiles.contains(info.FileName); });
    std::unordered_map<std::string, std::string> versions;
    for (const PatchInfo& info : LocPatchInfo) versions.emplace(info.FileName, info.Version);

    const bool isHigh = VtLoadAsset::Quality == eBundleQuality::High,
               isLow = VtLoadAsset::Quality == eBundleQuality::Low;
    for (const PatchInfo& info : FtpPatchInfo) {
        const bool hasHigh = info.FileName.find(".high") != std::string::npos;
        const bool hasLow = info.FileName.find(".low") != std::string::npos;
        // Skips files of the quality that isn't chosen. With High, a name with ".high" stays and
        // one with ".low" is skipped; with None, both are skipped. Names without either mark
        // always stay.
        if ((hasHigh || hasLow) && !(hasHigh && isHigh) && !(hasLow && isLow)) continue;
        const auto stored = versions.find(info.FileName);
        const auto length = Files::Length(VtUtil::pathForDocuments() + "/" + info.FileName);
        // Despite its name, lzmaFileSize is the unpacked size, so it can be compared with the
        // stored file. If it is 0 or less, the length isn't compared. A stored file of 500 bytes
        // is fetched again if the list says 512, even when the versions match.
        const bool isPresent = stored != versions.end() && stored->second == info.Version && length &&
                               (info.lzmaFileSize <= 0 || info.lzmaFileSize == *length);
        if (!isPresent) AddDownFileList(info);
    }
    // From here on this number stays fixed. IsDownLoading waits until fDownCompleteCount reaches
    // it, and GetProgress divides by it.
    nDownNeedFileCount = int32_t(DownFileinfolist.size());
    if (nDownNeedFileCount == 0 && isSwitch_High_Texture) {
        // VtUIWindowGameOption deleted the saved patch version when the player changed the texture quality. All files
        // are present, so save the version again.
        PatchFiles::SaveLocalPatchVersion(mVersionPath);
    } else if (nDownNeedFileCount > 0 && LocVersion == mVersionPath) {
        // Some files are damaged, or files for the chosen texture quality are missing. Until all are downloaded, the
        // device doesn't have this version.
        PatchFiles::DeleteLocalPatchVersion();
        LocVersion.clear();
    }
}

void VtPatcher::AddDownFileList(const PatchInfo& info) {
    DownFileinfolist.push_back(info);
    // FileSize is in megabytes and only serves the sum shown to the player. The checks and limits
    // use lzmaFileSize, which is in bytes.
    TotalFileSize += info.FileSize;
}

// Asks again until the player agrees, since any other answer repeats the loop. If the box can't be
// shown, the default answer OkYes ends the loop and the download can go on.
Routine VtPatcher::ShowDownloadPatchSize() {
    const std::string size = Format("{0:0.00} MB", TotalFileSize);
    std::shared_ptr<BoxAnswer> answer;
    do {
        co_await WhileOpen(Ref_FreeBundleString::Game_Update);
        answer = AskPlayer(
            [&](auto answered) { return VtString::MsgBox(Ref_FreeBundleString::Game_Update, answered, size); });
        co_await answer;
    } while (answer->result != Type_MessageBoxResult::OkYes);
}

bool VtPatcher::CheckDiskSpace() const {
    // Converts bytes to megabytes of 1048576 bytes, the unit in which the required space is given.
    return Device::Get().GetFreeStorage() / (1 << 20) >= VtServerConstants::Get().DEVICE_SPARE_DISC();
}

Routine VtPatcher::PatchDown() {
    isPatching = true;
    if (!DownFileinfolist.empty()) co_await DownStart();
    // After a failed download, isStopped is true. Then isPatching stays true, so that start-up doesn't continue.
    isPatching = isStopped;
}

// Has its own copy of the file's entry, so it doesn't depend on DownFileinfolist. Once it is
// finished, either `content` and `checksum` are set, or `problem` says why not.
struct VtPatcher::Download : Operation {
    explicit Download(const PatchInfo& info) : info(info) {}

    const PatchInfo info;
    HttpRequest request;
    std::string problem;  // why there is no content
    std::optional<std::string> content;
    std::string checksum;
};

Routine VtPatcher::DownStart() {
    // Limits the unpacked files that wait in memory to be written. When a fifth writing is added,
    // the loop waits for the oldest before it goes on.
    constexpr size_t mostWritings = 4;
    std::deque<std::pair<std::string, std::shared_ptr<FileWriting>>> writings;  // with the files' names
    downSuccessCount = 0;
    askedCount = 0;
    ShowTip(Without(VtString::Get(Ref_FreeBundleString::Loading_Download), " ({0})"));
    // AskAhead refills the queue before each test and always accepts a file into an empty queue.
    // An empty queue therefore means that no file is left to request.
    for (AskAhead(); !ahead.empty(); AskAhead()) {
        co_await WaitForFirst();
        if (isStopped) co_return;
        // StoreFile takes the content out of the front entry, so it must run before the entry is
        // removed.
        writings.emplace_back(ahead.front()->info.FileName, StoreFile(*ahead.front()));
        ahead.pop_front();
        ++downSuccessCount;
        ++fDownCompleteCount;
        if (++patchSaveCount >= LocalPatchSaveCount) {
            patchSaveCount = 0;
            SaveLocalVersionInfo();
        }
        // After the last file, wait for all writings, not just the surplus, so that the version
        // below is saved only when every file is on the device.
        const bool isLast = ahead.empty() && askedCount == DownFileinfolist.size();
        for (; writings.size() > (isLast ? 0 : mostWritings); writings.pop_front()) {
            co_await CheckStored(writings.front().first, writings.front().second);
            if (isStopped) co_return;
        }
    }
    // The order matters: first the files, then their list, and the version last, only if the list
    // was written. If the game ends in between, the next check finds no matching version and
    // compares the files again.
    LocVersion = mVersionPath;
    const std::shared_ptr<FileWriting> list = SaveLocalVersionInfo();
    co_await list;
    if (list->result == FileResult::Done) PatchFiles::SaveLocalPatchVersion(LocVersion);
    DownFileinfolist.clear();
    FtpPatchInfo.clear();
    LocPatchInfo.clear();
}

// Saves the checksums along with the list, because VerifyStoredFiles judges the listed files by
// them. The returned writing is that of the list.
std::shared_ptr<FileWriting> VtPatcher::SaveLocalVersionInfo() {
    PatchFiles::SaveChecksums(checksums);
    return PatchFiles::SaveLocalPatch(LocPatchInfo);
}

void VtPatcher::SaveProgress() {
    // Saves only if files were stored since the last save. After a finished download the count may
    // still be above 0, but LocPatchInfo is cleared; the second test keeps the empty list from
    // replacing the saved one.
    if (patchSaveCount > 0 && !LocPatchInfo.empty()) SaveLocalVersionInfo();
}

// Requests further files up to both limits, 8 files and 32 MB unpacked. With 20 MB in the queue, a
// file of 15 MB has to wait, since 35 is over the limit. Into an empty queue a file of 50 MB is
// still accepted, or it would never be downloaded.
void VtPatcher::AskAhead() {
    int64_t bytes = 0;
    for (const auto& file : ahead) bytes += file->info.lzmaFileSize;
    while (askedCount < DownFileinfolist.size() && ahead.size() < MostAhead) {
        const PatchInfo& info = DownFileinfolist[askedCount];
        bytes += info.lzmaFileSize;
        if (!ahead.empty() && bytes > MostBytesAhead) break;
        ahead.push_back(Ask(info));
        ++askedCount;
    }
}

// Also used to retry: the new Download copies `info`, so the caller may replace the entry that
// `info` came from.
std::shared_ptr<VtPatcher::Download> VtPatcher::Ask(const PatchInfo& info) {
    const auto file = std::make_shared<Download>(info);
    file->request = HttpRequest::Get(CDN_DownLoadUrl() + mVersionPath + info.FileName + ".lzma", {.onlySecure = true});
    Start(Unpack(file));
    return file;
}

// Waits for a download. Then unpacks the file on a worker thread, because a large bundle takes seconds.
Routine VtPatcher::Unpack(std::shared_ptr<Download> file) {
    while (!file->request.IsDone()) co_await NextFrame();
    // A failed request finishes here without a worker. WaitForFirst then finds no content and
    // reports `problem`.
    file->problem = GetProblem(file->request);
    if (!file->problem.empty()) {
        file->Finish();
        co_return;
    }
    const auto unpack = [file] {
        const int64_t length = file->info.lzmaFileSize;
        // The unpacked size is limited to the listed one, or to LongestBundle if none is listed or
        // the listed one is greater.
        file->content =
            Compress::UnpackLzma(file->request.Body(), length > 0 ? std::min(length, LongestBundle) : LongestBundle);
        // Content of another size than listed is dropped and treated as a failed download, so it
        // is never stored.
        if (file->content && length > 0 && length != int64_t(file->content->size())) file->content.reset();
        if (file->content)
            file->checksum = PatchFiles::ChecksumOf(*file->content);
        else
            file->problem = "It can't be unpacked";
    };
    // Finish comes after the work, so whoever waits sees the complete result. Both functions hold
    // `file`, which keeps it alive if the queue is cleared meanwhile.
    Workers::Run(unpack, [file] { file->Finish(); });
}

// Returns when the front of the queue has content, or with isStopped set. Later files may be ready
// sooner, but they wait for their turn, which keeps the order of the list.
Routine VtPatcher::WaitForFirst() {
    while (true) {
        // A reference of its own is needed, because a retry replaces the entries of `ahead`.
        const std::shared_ptr<Download> first = ahead.front();
        co_await first;
        if (first->content) co_return;
        VtDebug::Crash_Critical_Exception("{0} [ {1}.lzma ]", first->problem, first->info.FileName);
        co_await AskForRetry();
        if (isStopped) co_return;
        // If the network was down, the other downloads have failed, too. Request them again.
        for (std::shared_ptr<Download>& file : ahead)
            if (file->IsDone() && !file->content) file = Ask(file->info);
    }
}

// Starts to write a downloaded file, and adds the file to the list of stored files at once. If the file is never
// written, the next start of the game notices that and downloads the file again.
std::shared_ptr<FileWriting> VtPatcher::StoreFile(Download& file) {
    const std::string& name = file.info.FileName;
    // Replace an existing entry instead of adding a second one: LocalFileCheck takes the version
    // from the first entry with a name, which would be the outdated one.
    const auto known = std::ranges::find(LocPatchInfo, name, &PatchInfo::FileName);
    if (known != LocPatchInfo.end())
        *known = file.info;
    else
        LocPatchInfo.push_back(file.info);
    checksums[name] = file.checksum;
    const std::string path = VtUtil::pathForDocuments() + "/" + name;
    // The content moves into the function that writes it, because DownStart drops the Download
    // right after this call.
    return Files::WriteLater(path, [path, content = std::move(*file.content)] {
        const FileResult result = Files::Write(path, content);
        // If storage is full, delete the outdated file to free its space and try again.
        const bool isFreed = result == FileResult::StorageFull && Files::Delete(path) == FileResult::Done;
        // Writes a second time only if the deletion has freed space. Otherwise the first result
        // stands, and CheckStored handles it.
        return isFreed ? Files::Write(path, content) : result;
    });
}

Routine VtPatcher::CheckStored(std::string name, std::shared_ptr<FileWriting> writing) {
    co_await writing;
    if (writing->result == FileResult::Done) co_return;
    // Set this before any message, so that DownStart ends and isPatching stays true.
    isStopped = true;
    if (writing->result == FileResult::StorageFull) {
        ShowLastBox(Ref_FreeBundleString::NOT_ENOUGH_STORAGE);
        co_return;
    }
    VtUtil::Crash_Exception(Format("VtPatcher.DownloadFile [ Error. filePath = {0}, step = {1} ]",
                                   VtUtil::pathForDocuments() + "/" + name, "write"),
                            "The device doesn't take the file", 2);
    ShowLastBox(Ref_FreeBundleString::Patch_Failed_Device);
}

Routine VtPatcher::AskForRetry() {
    // A box with the same text may still be open, and a second one couldn't be shown.
    co_await WhileOpen(Ref_FreeBundleString::Patch_Failed_Network);
    const auto answer =
        AskPlayer([](auto answered) { return VtString::MsgBox(Ref_FreeBundleString::Patch_Failed_Network, answered); });
    co_await answer;
    if (answer->isRefused) co_await RealSeconds(1);  // don't flood the server
    // A refused box arrives here with the default OkYes, so it leads to another attempt after the
    // pause above.
    if (answer->result == Type_MessageBoxResult::OkYes) co_return;
    // The routines may run on until the game has quit. This makes WaitForFirst and DownStart
    // return instead of requesting the file again.
    isStopped = true;
    VtUtil::ApplicationQuit();
}

// Adds the fractions of the running downloads to the stored files. With 4 files needed, 1 stored
// and two running at 0.5 and 0.25, the result is 1.75 / 4 = 0.4375. Without needed files it is 0,
// which avoids a division by zero.
float VtPatcher::GetProgress() {
    if (nDownNeedFileCount <= 0) return 0;
    float sum = float(fDownCompleteCount);
    for (const auto& file : ahead) sum += file->request.Progress();
    if (!ahead.empty()) fCurDownprogress = ahead.front()->request.Progress();
    return sum / float(nDownNeedFileCount);
}

void VtPatcher::PatchFailedProcess(ePatchFailKind kind) {
    // For CDNPatchXmlRead, the added text is "Type=21".
    ShowLastBox(Ref_FreeBundleString::Patch_Failed, Format("Type={0}", int(kind)));
}

// A failed request ends this silently, since the game can go on with its usual data.
Routine VtPatcher::LoadCustomBytes(std::string url) {
    if (!Engine::IsDevelopmentBuild()) co_return;
    co_await Fetch(url);
    const std::shared_ptr<HttpRequest> answer = std::exchange(webRequest, nullptr);
    if (!GetProblem(*answer).empty()) co_return;
    // The Korean text asks whether to use this file, below its address.
    const auto wanted = AskPlayer(
        [&](auto answered) { return VtString::MsgBoxOkCancel("{0}\n이 파일을 사용하시겠습니까?", answered, url); });
    co_await wanted;
    // Here a refused box must not count as agreement, so isRefused is tested as well.
    if (!wanted->isRefused && wanted->result == Type_MessageBoxResult::OkYes)
        VtGameDataMgr::CustomData = answer->Body();
}
