/*
 * Fills the function slots in Hooks with the game's own functions, so that lower layers can call
 * the game without including it. The work is split by topic into Install functions, which
 * InstallHooks runs one after another. They store functions and call none of the game's managers,
 * because the first run happens while static objects are still being set up. The stored lambdas
 * look up their manager at the time of the call, and many of them do nothing or return false if it
 * doesn't exist.
 */
#include "game/InstallHooks.h"

#include "core/diagnostics/VtUtilCrash.h"
#include "core/Hooks.h"
#include "core/state/VtGameStatus.h"
#include "data/text/VtString.h"
#include "engine/device/Services.h"
#include "game/devtools/VtRequestDeveloper.h"
#include "game/field/effects/VtEffectControl.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/skeletons/VtAnimControl.h"
#include "game/platform/VtPlatformMgr.h"
#include "game/player/CDProfile.h"
#include "game/player/CDTimer.h"
#include "game/player/CDUser.h"
#include "game/shop/CDShop.h"
#include "game/sound/VtUISoundManager.h"
#include "game/startup/content/VtUtilBundle.h"
#include "game/startup/screens/CDLoading.h"
#include "game/startup/VtGlobalGameStatusMgr.h"
#include "game/startup/VtTask_StartUp.h"
#include "game/tutorial/prologue/VtPrologueMgr.h"
#include "game/tutorial/VtTutorialManager.h"
#include "generated/enums/eVtGameStatus.h"
#include "generated/enums/eVtWindowType.h"
#include "generated/enums/Ref_GameString.h"
#include "generated/enums/Ref_MessageBox.h"
#include "net/VtNetwork.h"
#include "ui/common/VtUIGlobalCommon.h"
#include "ui/render/VtRendererClippingByWidget.h"
#include "ui/window/VtUIGlobalWindowMgr.h"

namespace {

// Passes crash reports on to the device's service. The service is looked up at each call rather
// than kept, so this object can be constructed before Services is ready.
struct DeviceReports final : CrashReportService {
    static CrashReports& Get() { return *Services::Get().crashReports; }
    void Log(const std::string& text) override { Get().WriteLine(text); }
    void SetCustomKey(const std::string& key, const std::string& value) override { Get().SetKey(key, value); }
    void RecordException(const VtCrashException& exception) override {
        Get().Record(exception.name, exception.reason, exception.stackTrace);
    }
} deviceReports;

void InstallContent() {
    Hooks::areBundlesReady = VtGameStatus::IsAssetBundleAfter;
    Hooks::loadFromBundle = [](const std::string& path, const std::string& bundle, bool useObjPath, bool cache,
                               const Type& type) {
        return VtUtil::ResourcesLoad(path, bundle, useObjPath, cache, type);
    };
    Hooks::holdBundle = VtUtil::HoldAssetBundle;
    Hooks::makeLoadTask = [](int amount, const std::string& asset, eBundleNameType bundle,
                             std::function<void(const Ref<Asset>&)> onComplete) {
        auto task = std::make_shared<VtTask_ResourcesLoadAsync>(nullptr, amount);
        // The callback is captured by copy, because the task finishes after this function has
        // returned. The loader's second argument is dropped, since the hook's callers expect just
        // the asset.
        task->AddLoadInfo(asset, bundle, [onComplete](const Ref<Asset>& loaded, const auto&) { onComplete(loaded); });
        return task;
    };
    Hooks::removeMaterialInfo = VtRendererClippingByWidget::RemoveInfo;
    Hooks::getImageServer = [] { return VtPlatformMgr::Option().ImageServerAddress(); };
    Hooks::getNGWordURL = [] { return CDLoading::Get()->NGWordURL(); };
}

void InstallMessages() {
    Hooks::getGameString = [](Ref_GameString id, VtString::Values values) { return VtString::GetFilled(id, values); };
    // Fills the text in the same way as getGameString, then shows it in a box.
    Hooks::showMessage = [](Ref_MessageBox id, VtString::Values values) {
        VtString::MsgBoxOk(VtString::GetFilled(id, values));
    };
    Hooks::messageBoxes = VtUIGlobalCommon::GetMessageBoxes;
    Hooks::showQuitMessage = VtUIGlobalCommon::ShowQuitMessage;
    // Hands out the address of the one static object above, so a caller must not delete it.
    Hooks::crashReports = [] { return &deviceReports; };
    Hooks::currentRequestNames = VtNetwork::CurrentRequestNames;
}

void InstallPlayer() {
    // The result tells the caller whether the status was set. It is false as long as the status
    // manager doesn't exist.
    Hooks::changeGameStatus = [](eVtGameStatus status) {
        if (!VtGlobalGameStatusMgr::IsInstancing()) return false;
        VtGlobalGameStatusMgr::Get()->SetCurrentStatus(status);
        return true;
    };
    // During the prologue the name comes from the prologue's manager instead of the user's data.
    // The return type is spelled out so that both branches give a std::string, whatever types they
    // start from.
    Hooks::playerName = []() -> std::string {
        if (VtPrologueMgr::isPrologue()) return VtPrologueMgr::Get()->NickName;
        return CDUser::MyNickName();
    };
    // Without a player the answer is false, and the profile isn't touched.
    Hooks::showsBirthday = [] { return CDUser::Mine() && CDUser::Mine()->Profile->ShowBirthday(); };
    Hooks::noteShopGoods = [](int32_t tab, const auto& goods) { CDShop::Get()->SetItemListByTab(tab, goods); };
    // This hook and the next share a function name. The parameter type picks the overload: a
    // number of seconds here, a date there.
    Hooks::advanceTimers = [](double seconds) { CDTimer::AdjustTimers(seconds); };
    Hooks::adjustTimers = [](Date now) { CDTimer::AdjustTimers(now); };
}

void InstallRequests() {
    Hooks::setPacketWait = VtUIGlobalCommon::SetPacketWait;
    Hooks::askRetry = VtUIGlobalCommon::AskRetry;
    Hooks::developerRequest = VtRequest::_AnswerLocally;
    Hooks::showConnection = [](const std::string& icon) { CDLoading::Get()->SetNetworkConnectionType(icon); };
}

void InstallWindows() {
    // The check comes first, so that asking about a window before the manager exists gives false
    // and doesn't reach Get.
    Hooks::isShowWindow = [](eVtWindowType type) {
        return VtUIGlobalWindowMgr::IsInstancing() && VtUIGlobalWindowMgr::Get()->IsShowWindow(type);
    };
    // Gives a plain pointer, so the caller gains no ownership and shouldn't keep it for longer
    // than the object lives.
    Hooks::loadingModel = [] { return CDLoading::Get().get(); };
    Hooks::showEndingPromotion = [] {
        VtPlatformMgr* platform = VtPlatformMgr::Get();
        return platform && platform->DoEndingPromotion();
    };
}

void InstallWidgets() {
    Hooks::spawnTemplate = VtUIGlobalCommon::SpawnAttached;
    Hooks::despawnTemplate = [](Node& instance) {
        if (VtUIGlobalCommon::IsInstancing()) VtUIGlobalCommon::Get()->Despawn_UIPrefab(instance);
    };
    // Add attaches a further effect at each call, whereas GetOrAdd in the next hook returns the
    // control that the node already has. Swapping them would change what repeated calls do.
    Hooks::addWidgetEffect = [](Node& object) { return &object.Add<VtEffectControl>(); };
    Hooks::addAnimControl = [](Node& object) { return &object.GetOrAdd<VtAnimControl>(); };
    Hooks::playSound = [](const std::string& name) {
        if (VtUISoundManager* sounds = VtUISoundManager::Get()) sounds->PlaySound(name);
    };
    Hooks::tutorialButtonClick = [](const std::string& name) {
        if (VtTutorialManager* tutorial = VtTutorialManager::GET()) tutorial->CheckTutorial_ButtonClick(name);
    };
    // A request made while isShowTimer is set is dropped, so the timer on show isn't replaced by a
    // second one.
    Hooks::showHoldTimer = [](int layer, const glm::vec3& place, float showSeconds, float fullSeconds) {
        ObjectManager* objects = ObjectManager::instance.Get();
        if (objects && !objects->isShowTimer) objects->showTimer(layer, place, showSeconds, fullSeconds);
    };
    Hooks::closeHoldTimer = [] {
        if (ObjectManager::instance) ObjectManager::instance->closeTimer();
    };
}

// The comma expression runs InstallHooks for its effect and yields true as the value. The line
// stands below deviceReports because static objects in a file are constructed from top to bottom.
[[maybe_unused]] const bool isInstalled = (InstallHooks(), true);

}  // namespace

// The groups set different hooks, so their order doesn't matter. Install new hooks from here as
// well: a test that calls this function gets back just what these groups assign.
void InstallHooks() {
    InstallContent();
    InstallMessages();
    InstallPlayer();
    InstallRequests();
    InstallWindows();
    InstallWidgets();
}
