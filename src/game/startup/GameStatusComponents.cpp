// Starts the managers that the game needs, and clears them before the next login.
#include "core/diagnostics/VtUtilCrash.h"
#include "core/files/VtGlobalLocalDBMgr.h"
#include "core/state/VtGameReset.h"
#include "core/tasks/VtTaskGroupManager.h"
#include "data/indexes/VtNetGameData.h"
#include "data/store/DataTable.h"
#include "data/store/VtGameDataMgr.h"
#include "data/store/VtSqliteDBMgr.h"
#include "data/text/VtStringFormat.h"
#include "game/mail/VtLocalNotificationMgr.h"
#include "game/server/VtGameServerMessage.h"
#include "game/server/VtRequestEtcData.h"
#include "game/social/friends/CDFriendAdd.h"
#include "game/startup/content/VtLoadAsset.h"
#include "game/startup/content/VtPrefabPool.h"
#include "game/startup/content/VtUtilBundle.h"
#include "game/startup/VtGlobalGameStatusMgr.h"
#include "game/startup/VtGlobalTimeMgr.h"
#include "game/startup/VtGlobalUserMgr.h"
#include "game/startup/VtRequestLogin.h"
#include "generated/enums/eBundleNameType.h"
#include "generated/enums/Ref_FreeBundleString.h"
#include "net/VtNetwork.h"
#include "net/VtNetworkEtcData.h"
#include "ui/common/VtUIGlobalCommon.h"
#include "ui/common/VtUIMessageBox.h"
#include "ui/render/VtUIAtlasManager.h"
#include "ui/tween/VtUITweenAnimManager.h"
#include "ui/window/VtUIGlobalDialogMgr.h"
#include "ui/window/VtUIGlobalWindowMgr.h"

namespace {

// One step of the start-up. The name identifies the step in the error report if `run` throws.
struct InitStep {
    const char* name;
    void (*run)();
};

// Skips the work while the tables are still loaded. ForgetTables resets the flag, so that the next
// start-up loads them again.
void InitGameData() {
    if (!VtGameDataMgr::m_IsDBCLoadComplete)
        if (VtGameDataMgr* tables = VtGameDataMgr::Get()) tables->Init();
}

void LoadDeveloperPlayers() {
    if (VtNetwork::Kind == eVtNetworkKind::Client || VtNetwork::Kind == eVtNetworkKind::None)
        VtGlobalLocalDBMgr::Get()->LoadConfig();
}

// InitGameComponent runs these from top to bottom. An exception in one step skips all the later
// ones.
constexpr InitStep InitSteps[] = {
    {"VtGlobalTimeMgr.Get.Init", [] { VtGlobalTimeMgr::Get()->Init(); }},
    {"VtGameDataMgr.Get.Init", InitGameData},
    {"VtUIGlobalCommon.Get.Init", [] { VtUIGlobalCommon::Get()->Init(); }},
    {"VtGlobalLocalDBMgr.Get.LoadConfig", LoadDeveloperPlayers},
    {"VtGlobalUserMgr.Get.Init", [] { VtGlobalUserMgr::Get()->Init(); }},
    {"VtLocalNotificationMgr.Get.Init", [] { VtLocalNotificationMgr::Get().Init(); }},
};

// Does nothing for a manager that doesn't exist, so ClearGameComponent also works after a start-up
// that stopped before creating it.
template <class Manager>
void Destroy() {
    if (Manager::IsInstancing()) Manager::Get()->GetNode().DestroyNow();
}

// Clears the previous player's login reply, timers and server messages.
void ForgetPlayer() {
    VtRequest::LoginRes_Nimbo = nullptr;
    VtRequest::LoginDBUser = nullptr;
    CDTimer::ClearTimers();
    VtNetwork::ClearRecvResponses();
    VtGameServerMessage::Reset();
    Destroy<VtNetworkEtcData>();
}

void ForgetTables() {
    Destroy<VtGameDataMgr>();
    // This flag is static and outlives the manager. If it stayed true, InitGameData would skip the
    // new manager's Init and the tables would remain empty.
    VtGameDataMgr::m_IsDBCLoadComplete = false;
    for (DataTable* table : DBC_SQL_Table_List::Tables()) table->Clear();
    VtSqliteDBMgr::Clear();
}

}  // namespace

// Runs the steps once, until ClearGameComponent allows them again. The invite rewards are reset on
// each call, even if the steps have already run.
void VtGlobalGameStatusMgr::InitGameComponent() {
    // Names the call before the loop, so that an exception there is also reported with its place.
    const char* step = "CDFriendAdd.Get.InviteFriendRewardMaster";
    try {
        CDFriendAdd::Get()->InviteFriendRewardMaster = nullptr;
        if (IsInitComponent) return;
        for (const InitStep& next : InitSteps) {
            step = next.name;
            next.run();
        }
        // Set only after the last step. After a failure it stays false, and the next call begins
        // again with the first step.
        IsInitComponent = true;
    } catch (const std::exception& error) {
        // If VtUIGlobalCommon's Init throws, for example, the place reads
        // "VtGlobalGameStatusMgr.InitGameComponent[VtUIGlobalCommon.Get.Init]".
        FailStartUp(Format("VtGlobalGameStatusMgr.InitGameComponent[{0}]", step), step, error);
    }
}

// Reports an error of the start-up and goes back to the login, since a half-started game can't be used.
void VtGlobalGameStatusMgr::FailStartUp(const std::string& place, const std::string& step,
                                        const std::exception& error) {
    VtUtil::Crash_ExceptionTrace(place, error.what(), CallStack());
    VtTaskGroupManager::Get()->StopAllTaskGroup();
    // The routine waits for the message box, so the status changes to ReLogin only after
    // FailStartUp has returned.
    Start(_LoginAgain(Ref_FreeBundleString::GameClientException, step));
}

// `reason` is passed by value because the routine outlives the call that starts it. A reference
// could point to a string that is gone when the routine resumes.
Routine VtGlobalGameStatusMgr::_LoginAgain(Ref_FreeBundleString message, std::string reason) {
    co_await VtString::_MsgBox(message, {}, reason);
    SetCurrentStatus(eVtGameStatus::ReLogin);
}

void VtGlobalGameStatusMgr::CloseQuestions() {
    if (!VtUIGlobalCommon::IsInstancing()) return;
    // Only boxes whose value is Max are closed; a box with another Ref_FreeBundleString stays
    // open.
    for (const auto& [depth, box] : VtUIGlobalCommon::Boxes(VtUIGlobalCommon::Get()->GetMsgBox()))
        if (box && box->CurrentFreeBundleString() == Ref_FreeBundleString::Max) box->CloseMsgBox();
}

// Destroys the game's managers and all data of the previous player, even after a start-up that has failed halfway.
void VtGlobalGameStatusMgr::ClearGameComponent() {
    PreLoadingAsyncList.clear();
    CloseQuestions();
    // The Field and Player resets run while the managers still exist; the Content reset follows
    // once the managers above it and the tables are gone.
    VtGameReset::Clear(VtGameReset::Field);
    VtGameReset::Clear(VtGameReset::Player);
    Destroy<VtGlobalUserMgr>();
    ForgetPlayer();
    VtStringFormat::Clear();
    Destroy<VtGlobalTimeMgr>();
    Destroy<VtUIGlobalDialogMgr>();
    Destroy<VtUIGlobalWindowMgr>();
    Destroy<VtUITweenAnimManager>();
    Destroy<VtUIAtlasManager>();
    Destroy<VtPrefabPool>();
    ForgetTables();
    VtNetGameData::Clear();
    VtGameReset::Clear(VtGameReset::Content);
    if (VtLoadAsset::IsInstancing()) {
        // The bundles go after the windows, atlases and pooled templates have been destroyed, and
        // before VtLoadAsset itself.
        VtUtil::DestroyAllAssetBundle();
        Destroy<VtLoadAsset>();
    }
    // Lets InitGameComponent run all its steps again at the next login.
    IsInitComponent = false;
}
