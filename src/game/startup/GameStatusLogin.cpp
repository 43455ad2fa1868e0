// Takes the player from the login's scene to the game server, and from there to the scenes of the prologue and the
// home.
#include "core/diagnostics/VtUtilCrash.h"
#include "core/files/VtGlobalLocalDBMgr.h"
#include "core/files/VtUtilPath.h"
#include "core/settings/CDGameOption.h"
#include "core/settings/Constants.h"
#include "core/tasks/AsTask.h"
#include "data/indexes/VtUtilTestData.h"
#include "data/store/VtGameDataMgr.h"
#include "data/text/VtFreeBundleDataManager.h"
#include "engine/device/Device.h"
#include "engine/device/Files.h"
#include "engine/ui/Panel.h"
#include "game/characters/ObjectPoolManager.h"
#include "game/characters/VtObjectHandler.h"
#include "game/field/balloons/VtUIPanelFieldBalloon.h"
#include "game/field/skeletons/SkeletonRenderer.h"
#include "game/field/skeletons/VtSkeletonDataMgr.h"
#include "game/field/sprites/VtKit2dMaterialMgr.h"
#include "game/pictures/VtUrlImageLoadManager.h"
#include "game/pictures/VtUtilPicture.h"
#include "game/platform/VtPlatformMgr.h"
#include "game/server/IsLive.h"
#include "game/startup/content/BuildInfo.h"
#include "game/startup/content/VtLoadAsset.h"
#include "game/startup/content/VtPatcher.h"
#include "game/startup/content/VtPrefabPool.h"
#include "game/startup/content/VtUtilBundle.h"
#include "game/startup/screens/CDAccountCreate.h"
#include "game/startup/screens/CDLoading.h"
#include "game/startup/VtGlobalGameStatusMgr.h"
#include "game/startup/VtGlobalUserMgr.h"
#include "game/startup/VtStartBase.h"
#include "game/startup/VtTask_PreLoadingGameData.h"
#include "game/startup/VtTask_StartUp.h"
#include "game/startup/VtUIRootSplash.h"
#include "game/tutorial/prologue/VtPrologueMgr.h"
#include "game/tutorial/prologue/VtTask_Prologue.h"
#include "game/tutorial/prologue/VtUIWindowPrologue.h"
#include "generated/enums/eBundleNameType.h"
#include "generated/enums/eVtSceneType.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/eVtWindowType.h"
#include "generated/enums/Ref_FreeBundleString.h"
#include "generated/enums/Type_MessageBoxResult.h"
#include "generated/net/session.h"
#include "net/VtNetwork.h"
#include "ui/common/MessageBoxAnswers.h"
#include "ui/common/VtUIGlobalCommon.h"
#include "ui/layout/VtUILayout.h"
#include "ui/render/UIAtlas.h"
#include "ui/render/VtUIAtlasMaterialMgr.h"
#include "ui/window/VtUIMode.h"

namespace {

using FreeText = Ref_FreeBundleString;
// Callers can add flags to this pair. EnterLoadingHome adds LoadLevel because it changes the
// scene, while the two connect loadings pass the scene None and use the pair as it is.
constexpr eVtLoadingOption MainLoading = eVtLoadingOption::MainLoadingWindow | eVtLoadingOption::Tip_Priority;

// If the common UI does not exist, the tasks are dropped silently and the caller is not told. Code
// after a call must not count on them having run.
void ShowLoading(eVtSceneType scene, eVtLoadingOption options, const std::vector<VtTaskPtr>& tasks) {
    if (VtUIGlobalCommon* common = VtUIGlobalCommon::Get()) common->Loading(scene, options, tasks);
}

}  // namespace

// The steps run strictly one after another. The splash must end before the loading UI is set up,
// and DoPlatformStart comes last, so a message about a logout or a deleted account is dealt with
// before the platform's login begins.
Routine VtGlobalGameStatusMgr::_Login() {
    while (!VtUIRootSplash::isSplashFinish()) co_await NextFrame();
    if (VtUIGlobalCommon* common = VtUIGlobalCommon::Get()) common->InitLoading();
    if (VtPlatformMgr* platform = VtPlatformMgr::Get()) platform->Init();
    ClearGameComponent();
    co_await NextFrame();
    // The message boxes below take their words from these texts, so the texts must be loaded
    // first.
    InitFreeBundleData();
    // The exchange reads the flag and clears it in one step, so the message appears once and not
    // again at the next login.
    const bool isLogOut = std::exchange(IsLogOut, false);
    if (isLogOut)
        co_await VtString::_MsgBox(FreeText::Option_Logout_Success);
    else if (std::exchange(IsLeave, false))
        co_await VtString::_MsgBox(FreeText::Option_Deactivate_Success);
    if (VtPlatformMgr* platform = VtPlatformMgr::Get()) platform->DoPlatformStart(true);
}

void VtGlobalGameStatusMgr::InitFreeBundleData() {
    if (VtFreeBundleDataManager* texts = VtFreeBundleDataManager::Get()) texts->InitData();
}

// On the live server, the platform's options are applied first, because they set the network's
// timing, the memory class and the texture quality that the later steps use. The type of asset
// loading then decides how the content is made ready. Each branch leads to
// AddGameServerConnectTask, which queues the connection.
Routine VtGlobalGameStatusMgr::_VersionCheck() {
    if (IsLive()) {
        SettingPlatformOption();
        // The wait lock is a local object, so it lasts until the end of this block and covers the
        // whole request.
        VtUIPlatformWait wait(eVtLock::_GetLoadingImage);
        // The answer goes to OnRes_GetLoadingImage. Retries are turned off because the pictures
        // are optional and should not hold up the login.
        co_await VtNetwork::RequestNimbo(GetLoadingImageReq(), {this, &VtGlobalGameStatusMgr::OnRes_GetLoadingImage},
                                         {.useRetry = false});
    }
    co_await NextFrame();
    // Ftp_Bundle may need a download first, Local_Bundle has to initialize the assets it already
    // has, and Resources_Prefab needs neither. A null patcher means that no download task is
    // queued.
    switch (BuildInfo::CurrentAssetBundleLoadType) {
        case eAssetBuldleLoadType::Ftp_Bundle:
            co_await _CheckContent();
            break;
        case eAssetBuldleLoadType::Local_Bundle:
            if (VtLoadAsset* assets = VtLoadAsset::Get()) co_await assets->Start(assets->Init());
            AddGameServerConnectTask(nullptr);
            break;
        case eAssetBuldleLoadType::Resources_Prefab:
            AddGameServerConnectTask(nullptr);
            break;
    }
}

// Finds out what content must be downloaded. AddGameServerConnectTask then downloads it. If a step fails, a message box
// tells the player.
Routine VtGlobalGameStatusMgr::_CheckContent() {
    // The reference is tested again after the waits below, because the patcher can disappear while
    // this routine is suspended.
    Ref<VtPatcher> patcher = VtPatcher::Get();
    if (!patcher) co_return;
    co_await patcher->Start(patcher->PatchCheck());
    VtGameDataMgr::CustomData.clear();
    // This way out queues no connect task, so the login does not go on from here by itself.
    if (!patcher || !patcher->EnableDownLoad()) co_return;
    // With a count of 0 there is nothing to fetch: the assets are initialized here, the patcher is
    // finished, and the connect task gets a null patcher. With a count of 1 or more, the code goes
    // on to the download below.
    if (patcher->DownLoadFileCount() < 1) {
        if (VtLoadAsset* assets = VtLoadAsset::Get()) co_await assets->Start(assets->Init());
        if (patcher) patcher->Finish();
        AddGameServerConnectTask(nullptr);
        co_return;
    }
    if (VtStartLogin* screen = VtStartLogin::Get()) screen->BeginMusic();
    // This is awaited, so the disk space is checked after the step that shows the download's size
    // has ended.
    co_await patcher->Start(patcher->ShowDownloadPatchSize());
    if (!patcher) co_return;
    // With enough space, the patcher is passed on and its download becomes the first task of the
    // loading. Otherwise nothing is queued, and confirming the message quits the game.
    if (patcher->CheckDiskSpace())
        AddGameServerConnectTask(patcher.Get());
    else
        VtString::MsgBox(FreeText::NOT_ENOUGH_STORAGE, OnOkYes(VtUtil::ApplicationQuit));
}

// Uses the reply on success alone. After any other result, the settings and pictures stay as they
// were and the login continues.
eCommonResponse VtGlobalGameStatusMgr::OnRes_GetLoadingImage(Ref_CmdResult cmdResult, GetLoadingImageRes& data) {
    if (cmdResult == Ref_CmdResult::SUCCESS) {
        VtUtil::AllowTestData = data.isTestData;
        CDLoading::Get()->TakeLoadingInfo(data);
        VtUrlImageLoadManager* pictures = VtUrlImageLoadManager::Get();
        for (const LoadingImage& image : data.loadingImages) {
            const std::string url = VtUtil::GetProfileImageUrl(image.imageUrl, true);
            // Hidden pictures and those already in the cache are not requested. If the picture
            // manager is missing, the loop reserves nothing, but the loading screen is still
            // updated below.
            if (image.isShow && pictures && !pictures->HasCashingImage(url)) pictures->ReserveLoadImage(url);
        }
        if (VtUIGlobalCommon* common = VtUIGlobalCommon::Get()) common->SettingLoadingImage();
    }
    return eCommonResponse::PassThrough;  // the game can do without the loading screen's pictures
}

// Copies the platform's options into the static settings of the systems that read them. MemoryKind
// must be set before ApplyMemoryOptions and ApplyFirstOptions, since both choose their values by
// it.
void VtGlobalGameStatusMgr::SettingPlatformOption() {
    const VtInfoDeskOption& option = VtPlatformMgr::Option();
    Device::Get().sleepTimeout = option.SleepTimeout;
    // The lower limit belongs to Low and the upper limit to High. With limits of 2000 and 4000, a
    // device with 2000 is Low, 2001 to 3999 is Mid, and 4000 is High.
    MemoryKind = deviceMemTotal <= option.SystemMemory_Low   ? eVtMemory::Low
                 : deviceMemTotal < option.SystemMemory_High ? eVtMemory::Mid
                                                             : eVtMemory::High;
    ApplyMemoryOptions();
    Constants::UseSortingOrder = option.UseSortingOrder;
    Constants::FpsLow = option.FpsLow;
    Constants::FpsHigh = option.FpsHigh;
    VtNetwork::RetryAllowSeconds = option.RetryAllowSeconds;
    VtNetwork::RetryCount = option.RetryCount;
    VtNetwork::RequestConnectionWaitSeconds = option.RequestConnectionWaitSeconds;
    VtNetwork::UseNewProtocolParser = option.UseNewProtocolParser;
    VtNetwork::DebugProtocolName = option.DebugProtocolName;
    VtNetwork::DebugProtocolError = option.DebugProtocolError;
    ApplyFirstOptions();
    VtUtil::UseCrashLog = option.UseCrashLog;
    VtUtil::UseCrashProtocol = option.UseCrashProtocol;
    VtUtil::UseCrashException = option.UseCrashException;
    VtAssetBundlesMgr::AssetBundleUnloadWithDestroy = option.AssetBundleUnloadWithDestroy;
}

// Decides what is kept in memory. On devices with little memory, unused objects in pools are destroyed.
void VtGlobalGameStatusMgr::ApplyMemoryOptions() {
    const VtInfoDeskOption& option = VtPlatformMgr::Option();
    // The flags that are combined with isLow stay off on Mid and High devices, even if the
    // platform's option is on. The others follow the option alone.
    const bool isLow = MemoryKind == eVtMemory::Low;
    VtPrefabPool::SetUseSpawnPool(true);
    VtPrefabPool::IsDestroyAllDespawned = option.DestroyAllDespawned_UI && isLow;
    VtPrefabPool::UseCachingLoad = option.UseCachingLoad;
    VtUILayout::IsDestroyAllDespawned = option.DestroyAllDespawned_Layout && isLow;
    // The meaning is reversed here: spare draws are kept unless the option is on and the device is
    // Low. With the option on, a Mid device therefore still keeps them.
    Panel::KeepSpareDraws(!(option.UseDestroyUIDrawCall && isLow));
    VtUIGlobalWindowMgr::UseDestroyUIPrefab = option.UseDestroyUIPrefab && isLow;
    ObjectPoolManager::UseSpawnPool = true;
    ObjectPoolManager::IsDestroyAllDespawned = option.DestroyAllDespawned_Field && isLow;
    ObjectPoolManager::UseCachingLoad = option.UseCachingLoad;
    VtUIPanelFieldBalloon::IsDestroyAllDespawned = option.DestroyAllDespawned_Balloon && isLow;
    SkeletonRenderer::UseLateUpdateLimit = option.UseLateUpdateLimit;
    VtObjectHandler::ZValueAutoSettingGap = option.ZValueAutoSettingGap;
}

// On the first run, chooses the frame rate and the textures to suit the device's memory. Later, the player can change
// both.
void VtGlobalGameStatusMgr::ApplyFirstOptions() {
    VtGlobalLocalDBMgr* files = VtGlobalLocalDBMgr::Get();
    if (!files) return;
    const VtInfoDeskOption& option = VtPlatformMgr::Option();
    CDGameOption& player = files->GameOption();
    // The defaults are written once. The flag is set after saving, so a second login in the same
    // run leaves the player's own choice alone.
    if (!VtGlobalLocalDBMgr::IsOptionXmlExist) {
        const bool isLow = MemoryKind == eVtMemory::Low, isMid = MemoryKind == eVtMemory::Mid;
        // One default is picked by memory class, so a Mid device takes Default_MemMid_FpsHigh here
        // and Default_MemMid_TexHigh below.
        player.SetHigh_Spec_ON(isLow   ? option.Default_MemLow_FpsHigh
                               : isMid ? option.Default_MemMid_FpsHigh
                                       : option.Default_MemHigh_FpsHigh);
        player.SetSet_High_Texture(isLow   ? option.Default_MemLow_TexHigh
                                   : isMid ? option.Default_MemMid_TexHigh
                                           : option.Default_MemHigh_TexHigh);
        files->SaveOption();
        VtGlobalLocalDBMgr::IsOptionXmlExist = true;
    }
    // This part runs at each call, not just the first, so that a saved choice takes effect too.
    // The three settings below must agree, and UseLowTexture is the opposite of the other two.
    const bool isHigh = player.Set_High_Texture();
    VtLoadAsset::Quality = isHigh ? eBundleQuality::High : eBundleQuality::Low;
    VtKit2dMaterialMgr::UseLowTexture = !isHigh;
    UIAtlas::AssetBundle_AtlasQuality = isHigh ? eUIAtlasQuality::High : eUIAtlasQuality::Low;
}

// Builds the loading that leads to the server. The order of the list matters: the download comes
// before the opening of the bundles, preloading comes after it, and the connection is last.
// Without the common UI, nothing is set or queued.
void VtGlobalGameStatusMgr::AddGameServerConnectTask(VtPatcher* patcher) {
    VtUIGlobalCommon* common = VtUIGlobalCommon::Get();
    if (!common) return;
    const VtInfoDeskOption& option = VtPlatformMgr::Option();
    if (IsLive()) {
        // Low is the fallback, so a kind that is neither Mid nor High gets the Low value.
        const float wait = MemoryKind == eVtMemory::Mid    ? option.RawRemoveSeconds_Mid
                           : MemoryKind == eVtMemory::High ? option.RawRemoveSeconds_High
                                                           : option.RawRemoveSeconds_Low;
        using Materials = VtKit2dMaterialMgr;
        Materials::UnLoadWaitSeconds = wait;
        Materials::RawAsyncLoadingCount = option.RawAsyncLoadingCount;
        // Asynchronous loading needs both a positive count and a device that supports it. A count
        // of 0 therefore selects Normal even where async loading is possible.
        Materials::LoadType = option.RawAsyncLoadingCount > 0 && VtUtil::IsCanLoadAsync()
                                  ? Materials::eLoadType::Async
                                  : Materials::eLoadType::Normal;
        Materials::AllowMaterialForceUnLoad = option.AllowMaterialForceUnLoad;
        Materials::AllowDestroyAssetMaterial = option.AllowDestroyAssetMaterial;
        // Atlases wait two seconds longer than the other materials, but 0 stays 0: a wait of 5
        // gives 7, and 0 gives 0. _LoadIcons later reads this value and loads icons ahead only if
        // it is not above 0.
        VtUIAtlasMaterialMgr::UnLoadWaitSeconds = wait > 0 ? wait + 2 : 0;
    }
    std::vector<VtTaskPtr> tasks;
    if (patcher) tasks.push_back(std::make_shared<VtTask_AssetbundlePatch>(patcher, 30000));
    if (VtUtil::IsCanLoadAsync()) tasks.push_back(AsTask(_ShaderLoading()));
    // If nothing is preloaded, no task would move the resource part of the progress bar, so it is
    // set to its full value of 1 at once.
    if (VtUtil::IsCanLoadAsync() && option.UsePreLoading)
        tasks.push_back(AsTask(_StartPreLoadingAsync(), 1));
    else
        common->SetResourceLoadingProgressValue(1, true);
    tasks.push_back(std::make_shared<VtTask_GameStatus>(eVtGameStatus::InitGame, 200, 1000));
    tasks.push_back(std::make_shared<VtTask_GameStatus>(eVtGameStatus::GameServerConnect, 100, 10000));
    common->Loading(eVtSceneType::None, MainLoading, tasks);
}

// Connects again without a download, a new opening of the bundles or InitGame. The visitors,
// tutorial, NPCs and channel are reset ahead of the connection, so that the old session's state is
// not carried into the new one.
void VtGlobalGameStatusMgr::AddGameServerReConnectTask() {
    ShowLoading(
        eVtSceneType::None, MainLoading,
        {AsTask(SpawnFriendVisitManager()), AsTask(ResetTutorialManager()), AsTask(ResetNPCManager()),
         AsTask(LeaveChannel()), std::make_shared<VtTask_GameStatus>(eVtGameStatus::GameServerConnect, 100, 10000)});
}

// Opens most asset bundles, and keeps them open. If the list of bundles is missing, shows a message and ends the game.
Routine VtGlobalGameStatusMgr::_ShaderLoading() {
    if (!VtAssetBundlesMgr::AssetBundleManifestObject) {
        // The flag is shared by this routine and the message box's callback, so it stays valid for
        // whichever of the two lives longer.
        auto isAnswered = std::make_shared<bool>(false);
        const auto answered = [isAnswered](VtUIMessageBox*, Type_MessageBoxResult answer) {
            *isAnswered = true;
            if (answer == Type_MessageBoxResult::OkYes) VtUtil::ApplicationQuit();
        };
        const std::string kind = Format("Type={0}", int(ePatchFailKind::AssetBundleManifestObjectIsNull));
        // The wait is entered only if a box was really opened. Without a box, no answer could set
        // the flag and the loop would not end.
        if (VtString::MsgBoxAddString(FreeText::Patch_Failed, kind, answered))
            while (!*isAnswered) co_await NextFrame();
    }
    VtUtil::BeginAssetBundleAll(VtPlatformMgr::Option().UseUIBundleUnLoad);
    co_await NextFrame();
}

// Starts the loading of skeletons but does not wait for it. This task ends after a frame, the
// loads go on during the login, and _WaitPreLoadingAsync catches up with them before the prologue
// or the home begins.
Routine VtGlobalGameStatusMgr::_StartPreLoadingAsync() {
    VtSkeletonDataMgr::ClearAll();
    auto common = std::make_shared<VtTask_ResourcesLoadAsync>(nullptr, 100);
    common->AddLoadInfoAll(eBundleNameType::sp_com01, true);
    auto characters = std::make_shared<VtTask_ResourcesLoadAsync>(nullptr, 300);
    characters->AddLoadInfoAll(eBundleNameType::sp_girl01, true);
    characters->AddLoadInfoAll(eBundleNameType::sp_boy01, true);
    characters->AddLoadInfoAll(eBundleNameType::sp_ui, false);
    // _WaitPreLoadingAsync watches this list. It is replaced, not extended, so tasks from an
    // earlier login are no longer waited for.
    PreLoadingAsyncList = {common, characters};
    if (VtUIGlobalCommon* overlay = VtUIGlobalCommon::Get()) overlay->ResourceLoadingTaskGroup({common, characters});
    co_await NextFrame();
}

// Waits in three stages: for the preload tasks, for the user manager's own caching, and for the
// skeleton data. If no preload was started, the list is empty, any_of is false and the first stage
// passes at once.
Routine VtGlobalGameStatusMgr::_WaitPreLoadingAsync() {
    if (!VtPlatformMgr::Option().UsePreLoading) co_return;
    const auto isLoading = [](const std::shared_ptr<VtTask_ResourcesLoadAsync>& task) {
        return task->CurrentStatus() != VtTask_ResourcesLoadAsync::eStatus::Complete;
    };
    while (std::ranges::any_of(PreLoadingAsyncList, isLoading)) co_await NextFrame();
    if (VtGlobalUserMgr* users = VtGlobalUserMgr::Get()) co_await users->Start(users->ResourcesCashingProcess());
    while (!VtSkeletonDataMgr::IsLoadFinished()) co_await NextFrame();
}

// Queues the game data first, then the wait for preloaded resources, and the prologue last, since
// it needs both. The tip is set before the loading is shown.
void VtGlobalGameStatusMgr::EnterLoadingPrologue() {
    std::vector<VtTaskPtr> tasks{std::make_shared<VtTask_PreLoadingGameData>(10000)};
    if (VtPlatformMgr::Option().UsePreLoading) tasks.push_back(AsTask(_WaitPreLoadingAsync(), 10));
    tasks.push_back(std::make_shared<VtTask_LoadingPrologue>());
    CDLoading::Get()->SetTipDesc(VtString::Get(FreeText::Loading_Opening));
    using Option = eVtLoadingOption;
    ShowLoading(eVtSceneType::MainPrologue, Option::LoadLevel | Option::FadeInOut | Option::Tip_Priority, tasks);
}

// The task list is empty because the home's own tasks are queued later, by EnterPlayingStart.
void VtGlobalGameStatusMgr::EnterLoadingHome() {
    ShowLoading(eVtSceneType::MainRoom, eVtLoadingOption::LoadLevel | MainLoading, {});
}

void VtGlobalGameStatusMgr::EnterPrologue() {
    ResetLocalDatas();
    // Get is called only if IsInstancing is true. Otherwise the pointer stays null and the code
    // falls through to the making of the avatar.
    if (VtPrologueMgr* story = VtPrologueMgr::IsInstancing() ? VtPrologueMgr::Get() : nullptr) {
        VtUIWindow::ShowWindow(VtPrologueMgr::WindowPrologue());
        return story->PlayPrologue();
    }
    // If the prologue's story is missing, the player makes the avatar at once.
    VtUIMode::Init(eVtUIMode::AccountCreate);
    VtUIMode::Begin(eVtUIMode::AccountCreate, VtUIMode::useWindowTask);
}

// Closes the avatar's mode and window, then returns to the prologue if there is one, or loads the
// home if there is none.
void VtGlobalGameStatusMgr::EnterAfterCreateAccount() {
    VtUIMode::End(eVtUIMode::AccountCreate, VtUIMode::useWindowTask);
    if (VtUIGlobalWindowMgr* windows = VtUIGlobalWindowMgr::Get())
        windows->ShowWindow(eVtWindowType::Account_Create, false);
    if (VtPrologueMgr* story = VtPrologueMgr::IsInstancing() ? VtPrologueMgr::Get() : nullptr) {
        VtUIWindow::ShowWindow(VtPrologueMgr::WindowPrologue());
        if (VtUIWindowPrologue* window = VtPrologueMgr::WindowPrologue()) window->SetCharacterObjectHandler();
        // The name is handed over before the story goes on, so that the next step can already use
        // it. A player who skipped the whole story goes straight to the home's loading.
        story->NickName = CDAccountCreate::Get()->NickName();
        return story->IsSkipAll ? story->PlayLoadingHome() : story->PlayNextPrologueStep();
    }
    // Without a prologue, this is the same loading as in EnterLoadingHome.
    ShowLoading(eVtSceneType::MainRoom, eVtLoadingOption::LoadLevel | MainLoading, {});
}

// Deletes the file with the options of this device's last player. The options in memory stay as they are.
void VtGlobalGameStatusMgr::ResetLocalDatas() {
    Files::Delete(VtUtil::pathForDocumentsFile(Constants::FILE_GAMEOPTION));
}
