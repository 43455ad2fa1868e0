// What rooms below leave to start-up: each connection is a line or two.
#include "core/VtNGWordMgr.h"
#include "core/VtUtilCrash.h"
#include "core/VtUtilTemplate.h"
#include "data/VtGameDataMgr.h"
#include "engine/device/Services.h"
#include "game/platform/PlatformLinks.h"
#include "game/platform/VtHelpDeskManager.h"
#include "game/platform/VtPlatformMgr.h"
#include "game/startup/content/VtPatcher.h"
#include "game/startup/GameRooms.h"
#include "game/startup/screens/CDLoading.h"
#include "game/startup/VtGlobalGameStatusMgr.h"
#include "game/startup/VtGlobalTimeMgr.h"
#include "game/startup/VtUIRootSplash.h"
#include "net/PacketWait.h"
#include "net/VtNetwork.h"
#include "ui/common/VtUIBackButtonHandler.h"
#include "ui/common/VtUIGlobalCommon.h"
#include "ui/common/VtUIWindowNoticeBar.h"
#include "ui/widgets/VtUtilPicture.h"

namespace {

// The device's crash reports, as the game's helpers write them.
struct DeviceReports final : CrashReportService {
    static CrashReports& Get() { return *Services::Get().crashReports; }
    void Log(const std::string& text) override { Get().WriteLine(text); }
    void SetCustomKey(const std::string& key, const std::string& value) override { Get().SetKey(key, value); }
    void RecordException(const VtCrashException& exception) override {
        Get().Record(exception.name, exception.reason, exception.stackTrace);
    }
} reports;

VtPatcherNeeds::Addresses GetContentAddresses() {
    const VtInfoDeskOption& option = VtPlatformMgr::Option();
    return {option.CDNAddress, option.CDNAddress1, option.CDNAddress2, option.IsInReview()};
}

const bool isInstalled = [] {
    VtUtil::crashReports = &reports;
    VtUtil::areBundlesReady = VtGameStatus::IsAssetBundleAfter;
    VtUtil::getImageServer = [] { return VtPlatformMgr::Option().ImageServerAddress(); };
    VtHelpDeskManager::patchVersion = VtPatcher::PatchVersionNum;
    VtNGWordMgr::getDomain = [] { return VtPatcher::CDN_DownLoadUrl(); };
    VtUIBackButtonHandler::showEndingPromotion = [] {
        VtPlatformMgr* platform = VtPlatformMgr::Get();
        return platform && platform->DoEndingPromotion();
    };
    PacketWait::setActive = VtUIGlobalCommon::SetPacketWait;
    VtNetwork::askRetry = VtUIGlobalCommon::AskRetry;
    VtPatcherNeeds::GetAddresses = GetContentAddresses;
    CDLoading::getDeviceMemory = [] {
        return VtGlobalGameStatusMgr::IsInstancing() ? VtGlobalGameStatusMgr::Get()->deviceMemTotal : 0;
    };
    CDLoading::resumeGameTime = [] {
        if (VtGlobalTimeMgr::IsInstancing()) VtGlobalTimeMgr::Get()->SetPauseBySystemMenu(false);
    };
    PlatformLinks::destroySplash = [] { VtUIRootSplash::DestroySplash(); };
    PlatformLinks::settingNoticeBarProcess = [](bool enable) {
        if (VtGlobalGameStatusMgr::IsInstancing()) VtGlobalGameStatusMgr::Get()->SettingNoticeBarProcess(enable);
    };
    HudRoom::setNotice = [](const Text& content, int64_t endTime, bool isScheduled) {
        VtUIGlobalCommon* common = VtUIGlobalCommon::Get();
        if (VtUIWindowNoticeBar* bar = common ? common->WindowNoticeBar() : nullptr)
            bar->SetNotice(content, endTime, isScheduled);
    };
    // Nothing has to be prepared until there is a manager for the interface's sounds.
    if (!VtGameDataNeeds::InitSoundManager) VtGameDataNeeds::InitSoundManager = [] { return true; };
    return true;
}();

}  // namespace
