// Hides the field while windows cover it, and shows the server's short notices in a bar.
#include "core/tasks/VtTask.h"
#include "data/text/VtString.h"
#include "engine/base/Flags.h"
#include "game/channel/VtChannelMgr.h"
#include "game/characters/VtObjectHandler.h"
#include "game/edit/CDEditMode.h"
#include "game/field/balloons/VtUIPanelFieldBalloon.h"
#include "game/field/camera/VtPanoramaManager.h"
#include "game/field/grid/VtFieldDepthChecker.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/sprites/VtKit2dMaterialMgr.h"
#include "game/platform/VtPlatformMgr.h"
#include "game/player/CDHome.h"
#include "game/server/IsLive.h"
#include "game/social/visit/CDFriendHome.h"
#include "game/startup/VtGlobalGameStatusMgr.h"
#include "game/startup/VtGlobalUserMgr.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/eVtWindowType.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/net/session.h"
#include "net/VtNetwork.h"
#include "ui/common/MessageBoxAnswers.h"
#include "ui/common/VtUIGlobalCommon.h"
#include "ui/common/VtUIWindowNoticeBar.h"
#include "ui/layout/VtUILayout.h"
#include "ui/window/VtUIMode.h"

namespace {

constexpr double NoticeSeconds = 60;  // between two requests for notices
enum eSimpleNoticeType { Immediate, Schedule };

// Whether a flag differs between two sets of flags.
bool IsChanged(eVtPerformanceOption before, eVtPerformanceOption now, eVtPerformanceOption flag) {
    return HasFlag(before, flag) != HasFlag(now, flag);
}

// Windows whose lists are cleared when the player returns to the home's main screen.
constexpr eVtWindowType ListWindows[] = {
    eVtWindowType::Achievement_main,   eVtWindowType::Book_Main,
    eVtWindowType::Book_NPC_Lock_Info, eVtWindowType::Dressroom_main,
    eVtWindowType::Dye_Main,           eVtWindowType::Friend_home_main,
    eVtWindowType::Market_Main,        eVtWindowType::invenroty_popup_info,
    eVtWindowType::Request_main,
};

// Shows or hides the field's background. While IsAllowUnRegister is false, hidden sprites keep their materials.
void ShowBackground(bool isShown) {
    VtKit2dMaterialMgr::IsAllowUnRegister = false;
    if (VtFieldTileMgr* tiles = VtFieldTileMgr::Get()) tiles->GetNode().SetActive(isShown);
    VtKit2dMaterialMgr::IsAllowUnRegister = true;
}

void ShowFieldObjects(bool isShown) {
    VtKit2dMaterialMgr::IsAllowUnRegister = false;
    if (ObjectManager::instance) ObjectManager::instance->SetObjectActiveAll(isShown);
    VtObjectHandler::SetOcclusionByUI(!isShown);
    if (VtChannelMgr* channel = isShown ? VtChannelMgr::Current() : nullptr) channel->Players.CatchUpWithWalks();
    VtUIPanelFieldBalloon::ShowOverlay(isShown);
    VtKit2dMaterialMgr::IsAllowUnRegister = true;
}

}  // namespace

// Shows a message when a guest tries to open a window that needs an account.
void VtGlobalGameStatusMgr::OnEvent_CheckedLimitOption(eVtUILimitOption checkedOption) {
    if (!HasFlag(checkedOption, eVtUILimitOption::LoginDevice) || !CurrentStatusIsAssetBundleAfter()) return;
    VtString::MsgBox(Ref_MessageBox::Guest_User_Cannot_Open,
                     OnOkYes([] { VtUIMode::Begin(eVtUIMode::Setting_main, VtUIMode::useWindowTask); }));
}

// If the developers' console is blocked in this build, shows or hides the frame rate instead.
void VtGlobalGameStatusMgr::OnEvent_CheckedLimitOption_Window(eVtUILimitOption checkedOption,
                                                              eVtWindowType windowType) {
    if (checkedOption == eVtUILimitOption::None || windowType != eVtWindowType::popup_CheatConsole) return;
    if (VtUIGlobalCommon* common = VtUIGlobalCommon::Get()) common->SetIsShowFps(!common->IsShowFps());
}

// When the player is back at home, frees the visited home's data and empties the lists in closed windows.
void VtGlobalGameStatusMgr::OnEvent_ShowHideBatchProcessingAfter(const std::string&, const VtUIModeArgs& args) {
    if (args.CurrentMode != eVtUIMode::Room) return;
    const CDFriendHome* visited = VtGlobalUserMgr::IsInstancing() ? VtGlobalUserMgr::Get()->FriendData() : nullptr;
    if (CDHome* home = visited ? visited->Home.get() : nullptr) home->ClearField();
    CDEditMode::Get()->ClearCopies();
    if (VtUIGlobalWindowMgr* windows = VtUIGlobalWindowMgr::Get())
        for (eVtWindowType type : ListWindows) windows->ClearLayoutScrollView(type, false);
    if (VtUILayout::IsDestroyAllDespawned) VtUILayout::DestroyAllDespawned(true);
}

void VtGlobalGameStatusMgr::OnEvent_PerformanceOption(eVtPerformanceOption before, eVtPerformanceOption now) {
    using enum eVtPerformanceOption;
    if (IsChanged(before, now, BackgroundHide)) {
        ShowBackground(!HasFlag(now, BackgroundHide));
        if (!HasFlag(now, BackgroundHide)) VtFieldDepthChecker::SettingDepth(VtFieldDepthChecker::Background);
    }
    if (IsChanged(before, now, FieldObjectHide)) {
        ShowFieldObjects(!HasFlag(now, FieldObjectHide));
        if (!HasFlag(now, FieldObjectHide)) Start(_SettingDepthByOcclutionUI());
    }
    if (IsChanged(before, now, ObjectMoveStop) && ObjectManager::instance)
        ObjectManager::instance->SetWanderingLock(eVtWanderingLock::UIPerformance, HasFlag(now, ObjectMoveStop));
}

// Sorts the field's objects by depth. First waits for a physics step, which gives reappearing objects their colliders.
Routine VtGlobalGameStatusMgr::_SettingDepthByOcclutionUI() {
    co_await PhysicsStep();
    co_await EndOfFrame();
    using Depth = VtFieldDepthChecker;
    Depth::SettingDepth(Depth::eSettingDepthOption(Depth::Field | Depth::CalculateLayerKind));
}

void VtGlobalGameStatusMgr::OnEvent_UIModeInit(eVtUIMode) {
    if (VtPanoramaManager::instance) VtPanoramaManager::instance->PanoramaOff();
}

void VtGlobalGameStatusMgr::SettingNoticeBarProcess(bool enable) {
    NoticeBarProcess_Routine.Stop();
    NoticeBarProcess_Routine = {};
    if (enable && VtPlatformMgr::IsInstancing() && VtPlatformMgr::Option().UseSimpleNotice)
        NoticeBarProcess_Routine = Start(_NoticeBarProcess());
}

Routine VtGlobalGameStatusMgr::_NoticeBarProcess() {
    m_InitNoticeBar = true;
    m_NoticeSequences = {};
    while (true) {
        while (!CurrentStatusIsPlaying()) co_await NextFrame();
        if (!IsLive()) {
            NoticeBarProcess_Routine = {};
            m_InitNoticeBar = false;
            co_return;
        }
        co_await Seconds(NoticeSeconds);
        if (!VtPlatformMgr::Option().UseSimpleNotice) co_return;
        if (!VtGameStatus::IsAllowSimpleNotice || !noticeQuestion.expired()) continue;
        const auto question = std::make_shared<bool>();
        noticeQuestion = question;
        VtTask::Request(_GetSimpleNotice(question), VtTask::ALLOW_SAME_NAME);
    }
}

Routine VtGlobalGameStatusMgr::_GetSimpleNotice(std::shared_ptr<void> isWaiting) {
    co_await VtNetwork::RequestNimbo(GetSimpleNoticeReq(), {this, &VtGlobalGameStatusMgr::Res_GetSimpleNotice},
                                     {.useRetry = false});
}

eCommonResponse VtGlobalGameStatusMgr::Res_GetSimpleNotice(Ref_CmdResult cmdResult, GetSimpleNoticeRes& res) {
    // Only this failure matters: the player has logged in on another device.
    if (cmdResult == Ref_CmdResult::INVALID_SESSION_USER_ID) return eCommonResponse::NextExecute;
    if (cmdResult == Ref_CmdResult::SUCCESS && !ShowNoticeBar(res.immediatelyNotice, Immediate))
        ShowNoticeBar(res.scheduledNotice, Schedule);
    return eCommonResponse::PassThrough;
}

bool VtGlobalGameStatusMgr::ShowNoticeBar(const Box<SimpleNotice>& notice, int kind) {
    if (!notice || notice->seq == m_NoticeSequences[kind]) return false;
    VtUIGlobalCommon* common = VtUIGlobalCommon::Get();
    if (VtUIWindowNoticeBar* bar = common ? common->WindowNoticeBar() : nullptr)
        bar->SetNotice(notice->content, notice->endTime, kind == Schedule);
    m_NoticeSequences[kind] = notice->seq;
    return true;
}
