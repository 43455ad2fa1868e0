/*
 * Shows the platform's web, notice and coupon views and asks for the permissions the game needs.
 * Several methods start a routine that holds a wait, hands an answer object to a service, and
 * polls it once per frame until it is filled. The permission checks share API_VERSION and report
 * through a stored callback or the IsAndroidPermissionOk flag. The last part requests the game
 * profiles of messenger friends and passes them to the add-friends window if it is shown.
 */
#include "core/diagnostics/VtUtilCrash.h"
#include "data/text/VtString.h"
#include "engine/base/Log.h"
#include "engine/device/Device.h"
#include "game/platform/PauseWithoutReconnect.h"
#include "game/platform/PlatformAnswer.h"
#include "game/server/IsLive.h"
#include "game/social/friends/VtUIWindowFriendAdd.h"
#include "generated/enums/eVtLock.h"
#include "generated/enums/Ref_CmdResult.h"
#include "generated/enums/Ref_FreeBundleString.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/net/player.h"
#include "generated/net/profile.h"
#include "net/PacketWait.h"
#include "net/VtNetwork.h"
#include "ui/common/VtUIGlobalCommon.h"
#include "ui/window/VtUIMode.h"

void VtPlatformMgr::ShowTermsWebPage() { ShowWebPage(Option().TermsServiceUrl); }

void VtPlatformMgr::ShowWebPage(const std::string& url) {
    if (url.empty()) return;
    // Looks up the common UI on each call, because it may be gone by the time the web view closes.
    // The callback below keeps its own copy of this lambda, since it can run after the method has
    // returned.
    const auto lock = [](bool isOn) {
        if (VtUIGlobalCommon* common = VtUIGlobalCommon::Get()) common->GlobalInputLock(eVtLock::_ShowWebPage, isOn);
    };
    lock(true);
    Services::Get().views->ShowInAppWebView(url, [lock](const PzResult&, const std::string&) { lock(false); });
}

void VtPlatformMgr::ShowNoticeView() {
    if (IsSessionStarted()) Start(_ShowNoticeView());
}

Routine VtPlatformMgr::_ShowNoticeView() {
    if (!IsLive()) co_return;
    PacketWait wait(eVtLock::_ShowNoticeView);
    co_await EndOfFrame();
    co_await RealSeconds(NormalWaitSeconds);
    // Lives until the routine ends, so it covers the whole time the view is open.
    PauseWithoutReconnect pause;
    PlatformAnswer<std::string> answer;
    Services::Get().views->ShowNoticeView(answer);
    while (!answer) co_await NextFrame();
}

void VtPlatformMgr::ShowCouponPopup() {
    if (IsSessionStarted()) Start(_ShowCouponPopup());
}

Routine VtPlatformMgr::_ShowCouponPopup() {
    PacketWait wait(eVtLock::_ShowCouponPopup);
    co_await EndOfFrame();
    co_await RealSeconds(NormalWaitSeconds);
    PlatformAnswer<> answer;
    Services::Get().views->ShowCouponPopup(answer);
    while (!answer) co_await NextFrame();
    if (answer->isSuccess) VtString::MsgBox(Ref_MessageBox::Coupon_Success);  // the coupon popup shows any failure
}

namespace {

constexpr const char* ReadStorage = "android.permission.READ_EXTERNAL_STORAGE";
constexpr const char* WriteStorage = "android.permission.WRITE_EXTERNAL_STORAGE";
constexpr const char* ReadImages = "android.permission.READ_MEDIA_IMAGES";
constexpr int32_t AsksWhileRunning = 23;  // the first API level with permissions that are asked for at run time
constexpr int32_t AsksForImages = 33;     // the first API level that has a permission for pictures alone

// Whether the player grants the permission. The optional is empty until the player has answered.
using PermissionAnswer = std::shared_ptr<std::optional<bool>>;
// A permission that is already granted is answered at once, so the caller's loop doesn't wait a
// frame. Otherwise the device's callbacks fill the answer later; they share its ownership, so it
// stays valid even if the asking routine has ended.
PermissionAnswer AskForPermission(const std::string& permission) {
    auto answer = std::make_shared<std::optional<bool>>();
    Device& device = Device::Get();
    if (device.IsPermissionGranted(permission))
        *answer = true;
    else
        device.RequestPermission(
            permission, [answer](const std::string&) { *answer = true; },
            [answer](const std::string&) { *answer = false; });
    return answer;
}

}  // namespace

int32_t VtPlatformMgr::GetAndroidSDKVersion() const { return Device::Get().sdkLevel; }

void VtPlatformMgr::InitAndroidAPIVersion() {
    // Zero means that the level hasn't been read yet.
    if (API_VERSION == 0) API_VERSION = GetAndroidSDKVersion();
}

bool VtPlatformMgr::NeedCheckPermission() {
    InitAndroidAPIVersion();
    return API_VERSION >= AsksWhileRunning;
}

void VtPlatformMgr::CheckPermission(const std::string& permission, Callback<> ReceiveCheckPermissionFunc,
                                    Ref_MessageBox ReceiveFailedMessageBoxType) {
    // There is one slot for the callback, so a new check replaces the callback of one that is
    // still pending.
    OnSuccessCheckPermissionFunc = std::move(ReceiveCheckPermissionFunc);
    Start(_CheckPermission(permission, ReceiveFailedMessageBoxType));
}

Routine VtPlatformMgr::_CheckPermission(std::string permission, Ref_MessageBox failedMessage) {
    bool isGranted = true;
    if (NeedCheckPermission()) {
        // Ends with this block, so the wait is over before the callback runs or the message box
        // opens.
        PacketWait wait(eVtLock::_CheckPermission);
        const PermissionAnswer answer = AskForPermission(permission);
        while (!*answer) co_await NextFrame();
        // The first star reaches the optional and the second its value: a refusal is an optional
        // that holds false, which also ends the loop above.
        isGranted = **answer;
    }
    // The slot is emptied before the call, so the callback runs once and may itself start another
    // check. Max as the message makes a refusal silent.
    if (isGranted)
        std::exchange(OnSuccessCheckPermissionFunc, {})();
    else if (failedMessage != Ref_MessageBox::Max)
        VtString::MsgBox(failedMessage);
}

Routine VtPlatformMgr::_CheckAndroidPermission() {
    IsAndroidPermissionOk = !NeedCheckPermission();
    if (IsAndroidPermissionOk) co_return;

    // Level 33 asks for pictures alone, level 30 for both storage permissions.
    const std::vector<std::string> permissions = GetAndroidSDKVersion() >= AsksForImages
                                                     ? std::vector<std::string>{ReadImages}
                                                     : std::vector<std::string>{ReadStorage, WriteStorage};
    const auto isGranted = [](const std::string& permission) { return Device::Get().IsPermissionGranted(permission); };
    if (!std::ranges::all_of(permissions, isGranted)) {
        if (VtUIGlobalCommon* common = VtUIGlobalCommon::Get()) common->ShowPermissionWindow(true);
        while (VtUIGlobalCommon::IsInstancing() && VtUIGlobalCommon::Get()->IsShowPermissionWindow())
            co_await NextFrame();
        for (const std::string& permission : permissions) {
            const PermissionAnswer answer = AskForPermission(permission);
            while (!*answer) co_await NextFrame();
            if (**answer) continue;
            // One refusal is enough to stop: the flag stays false, and the game quits whichever
            // answer the player gives.
            Ask(Ref_FreeBundleString::AOS_Permission, "permission", [](bool) { VtUtil::ApplicationQuit(); });
            co_return;
        }
    }
    IsAndroidPermissionOk = true;
}

Routine VtPlatformMgr::_CheckIOSAppTrackingTransparency() { co_return; }

void VtPlatformMgr::OnAuthorizationRequestDone(int32_t status) {
    constexpr const char* names[] = {"NOT_DETERMINED", "RESTRICTED", "DENIED", "AUTHORIZED"};
    // Status 3 is logged as AUTHORIZED, while 4 is left out of the log; the process counts as
    // finished either way.
    if (status >= 0 && status < int32_t(std::size(names)))
        LogInfo(std::string("AuthorizationStatus: ") + names[status]);
    attProcessFinished = true;
}

// The unnamed argument is never read. Holding it keeps the shared `load` of
// SetOrrinFriendInfosProcess alive until this routine ends, on the early return too.
Routine VtPlatformMgr::_GetBrifeUserProfile(std::shared_ptr<void>) {
    PacketWait wait(eVtLock::_GetBrifeUserProfile);
    if (!IsLive()) co_return;
    GetBriefUserProfilesReq req;
    for (const std::string& playerId : notFollowOrrinFriendPlayerIdList) req.targetPlayerIds.push_back(playerId);
    co_await VtNetwork::RequestNimbo(req, {this, &VtPlatformMgr::OnRes_GetBrifeUserProfile});
}

eCommonResponse VtPlatformMgr::OnRes_GetBrifeUserProfile(Ref_CmdResult cmdResult, GetBriefUserProfilesRes& data) {
    if (cmdResult != Ref_CmdResult::SUCCESS) return eCommonResponse::NextExecute;
    // The response may leave players out. With five ids and three profiles, the two ids without a
    // profile are erased; equal sizes skip the search.
    if (notFollowOrrinFriendPlayerIdList.size() != data.briefProfiles.size()) {
        const auto hasProfile = [&](const std::string& playerId) {
            return std::ranges::any_of(data.briefProfiles,
                                       [&](const UserBriefProfile& profile) { return profile.playerId == playerId; });
        };
        std::erase_if(notFollowOrrinFriendPlayerIdList,
                      [&](const std::string& playerId) { return !hasProfile(playerId); });
    }
    if (VtUIWindowFriendAdd* window = VtUIMode::WindowFriendAdd().IfShown())
        window->UpdateSocialLayoutScrollView(notFollowOrrinFriendPlayerIdList, registeredOrrinFriendPlayerList,
                                             data.briefProfiles);
    return eCommonResponse::PassThrough;
}
