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

// Reads the platform's options at each call, so the patcher gets the addresses that are set at
// that moment and not those from program start.
VtPatcherNeeds::Addresses GetContentAddresses() {
    const VtInfoDeskOption& option = VtPlatformMgr::Option();
    return {option.CDNAddress, option.CDNAddress1, option.CDNAddress2, option.IsInReview()};
}

// Initializing this constant runs the lambda once, normally before main begins. The managers
// needn't exist by then, so the functions installed here look them up when they are called.
const bool isInstalled = [] {
    VtHelpDeskManager::patchVersion = VtPatcher::PatchVersionNum;
    VtPatcherNeeds::ShowTip = [](const std::string& text) { CDLoading::Get()->SetTipDesc(text); };
    VtPatcherNeeds::GetAddresses = GetContentAddresses;
    // Returns 0 as long as there is no status manager. Otherwise it gives the figure that the
    // manager's Init has stored.
    CDLoading::getDeviceMemory = [] {
        return VtGlobalGameStatusMgr::IsInstancing() ? VtGlobalGameStatusMgr::Get()->deviceMemTotal : 0;
    };
    CDLoading::resumeGameTime = [] {
        if (VtGlobalTimeMgr::IsInstancing()) VtGlobalTimeMgr::Get()->SetPauseBySystemMenu(false);
    };
    PlatformLinks::destroySplash = [] { VtUIRootSplash::DestroySplash(); };
    // Without a status manager the request is dropped and not kept for later, so it has to be made
    // again once the manager exists.
    PlatformLinks::settingNoticeBarProcess = [](bool enable) {
        if (VtGlobalGameStatusMgr::IsInstancing()) VtGlobalGameStatusMgr::Get()->SettingNoticeBarProcess(enable);
    };
    // If the common UI or its notice bar is missing, the notice is lost without a report.
    HudRoom::setNotice = [](const Text& content, int64_t endTime, bool isScheduled) {
        VtUIGlobalCommon* common = VtUIGlobalCommon::Get();
        if (VtUIWindowNoticeBar* bar = common ? common->WindowNoticeBar() : nullptr)
            bar->SetNotice(content, endTime, isScheduled);
    };
    return true;
}();

}  // namespace
