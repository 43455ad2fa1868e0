/*
 * Brings the static state of the whole program back to what it was at the first call of
 * ResetGlobalState. Two mechanisms share the work: the stages of VtGameReset clear what is
 * registered there, and functions made by Remember put back the values of other variables. In
 * between, the session, the managers and the loaded content are torn down. The order matters: the
 * values are saved before anything is cleared, and are restored after everything that could change
 * them.
 */
#include "script/GlobalState.h"

#include "core/diagnostics/VtDebug.h"
#include "core/diagnostics/VtUtilCrash.h"
#include "core/files/VtGlobalLocalDBMgr.h"
#include "core/scene/VtUtilObject.h"
#include "core/settings/Constants.h"
#include "core/settings/VtServerConstants.h"
#include "core/state/VtGameReset.h"
#include "core/state/VtGameStatus.h"
#include "core/time/VtTimeSystem.h"
#include "data/indexes/VtNetGameData.h"
#include "data/indexes/VtUtilTestData.h"
#include "data/store/DataTable.h"
#include "data/store/VtGameDataMgr.h"
#include "data/store/VtSqliteDBMgr.h"
#include "data/text/VtLanguage.h"
#include "data/text/VtStringFormat.h"
#include "engine/asset/Assets.h"
#include "engine/scene/Engine.h"
#include "engine/ui/UIInput.h"
#include "game/characters/ObjectPoolManager.h"
#include "game/characters/VtObjectHandler.h"
#include "game/field/balloons/VtUIPanelFieldBalloon.h"
#include "game/field/skeletons/SkeletonRenderer.h"
#include "game/field/sprites/VtKit2dMaterialMgr.h"
#include "game/player/CDTimer.h"
#include "game/server/VtGameServerMessage.h"
#include "game/server/VtRequestEtcData.h"
#include "game/shop/VtUtilPrice.h"
#include "game/startup/content/VtAssetBundlesMgr.h"
#include "game/startup/content/VtLoadAsset.h"
#include "game/startup/content/VtPrefabPool.h"
#include "game/startup/VtGlobalGameStatusMgr.h"
#include "game/startup/VtRequestLogin.h"
#include "game/startup/VtStartBase.h"
#include "generated/enums/eVtUIMode.h"
#include "net/VtGameServer.h"
#include "net/VtNetwork.h"
#include "net/VtNetworkDefine.h"
#include "ui/layout/VtUILayout.h"
#include "ui/render/UIAtlas.h"
#include "ui/render/VtUIAtlasMaterialMgr.h"
#include "ui/window/VtUIMode.h"

namespace {

// Takes note of the values that variables have now, and returns a function that puts them back.
template <class... T>
std::function<void()> Remember(T&... variables) {
    // The function holds references to the variables and copies of their values. The variables
    // must therefore live as long as the function does, as static ones do; a local variable would
    // leave a dangling reference. The copies aren't used up, so the function can be called again
    // for each reset. If FpsLow is 20 now and 30 later, each call sets it to 20 again.
    return [&variables..., values = std::tuple(variables...)] { std::tie(variables...) = values; };
}

// Remembers the values of static variables that no VtGameReset resets. The returned functions restore the values.
std::vector<std::function<void()>> RememberVariables() {
    // The values are copied while this list is built, so it must be built before the game changes
    // them. The groups are independent of each other, and their order has no effect. A variable
    // that is missing both here and in VtGameReset keeps its last value through a reset.
    return {
        Remember(Constants::UseSortingOrder, Constants::FpsLow, Constants::FpsHigh),
        Remember(VtDebug::BaseDrawMask, VtDebug::ForceDrawMask, VtDebug::IsApplicationRunning, VtUtil::InitCrashReport,
                 VtUtil::UseCrashLog, VtUtil::UseCrashProtocol, VtUtil::UseCrashException),
        Remember(VtGameStatus::mDataVersion, VtGameStatus::IsAllowSimpleNotice, VtGameStatus::IsGC_TextureDestroy,
                 VtGlobalLocalDBMgr::IsOptionXmlExist, VtGlobalLocalDBMgr::IsLocalDbAvailable,
                 VtGlobalLocalDBMgr::UserDBType, VtUtil::PerformanceOption, VtUtil::IsDestroyImmediate,
                 VtTimeSystem::Instance()),
        Remember(VtLanguage::CurrentLanguage, VtLanguage::StartLanguage, VtUtil::AllowTestData,
                 VtGameDataMgr::m_IsDBCLoadComplete, VtGameDataMgr::CustomData, VtSqliteDBMgr::CodecKey),
        Remember(VtNetworkState::Kind, VtNetworkState::m_userID, VtNetwork::IsCanRequestNimbo,
                 VtNetwork::isFirstServerTime, VtNetworkState::PacketRecvServerTime, VtNetwork::PacketRecvClientTime,
                 VtNetworkState::PacketRecvTimeGap, VtNetwork::RetryCount, VtNetwork::RetryAllowSeconds,
                 VtNetwork::RequestConnectionWaitSeconds, VtNetwork::UseNewProtocolParser, VtNetwork::DebugProtocolName,
                 VtNetwork::DebugProtocolError, VtNetwork::PacketDebugList, VtNetworkDefine::Custom_Game_Service,
                 VtNetworkDefine::Custom_Social_Service),
        Remember(UIInput::onCustomValidate, UIAtlas::AssetBundle_AtlasQuality, VtUIAtlasMaterialMgr::IsPanoramaMode,
                 VtUIAtlasMaterialMgr::UnLoadWaitSeconds, VtUILayout::IsDestroyAllDespawned),
        Remember(VtUIGlobalWindowMgr::AllowDeveloperWindows, VtUIGlobalWindowMgr::UseDestroyUIPrefab,
                 VtUIWindow::mBatchProcessKeyName, VtUIWindow::mUseShowHideBatchProcessing,
                 VtUIWindow::mUseShowHideBatchCoroutine, VtUIWindow::mShowBatchWindows, VtUIWindow::mHideBatchWindows,
                 VtUIWindow::mUIStartBatchingNumber, VtUIWindow::mUICompleteBatchingNumber),
        Remember(VtGlobalGameStatusMgr::Need_UnLoad, VtGlobalGameStatusMgr::Need_GC,
                 VtGlobalGameStatusMgr::IsGC_Kit2dMaterialMgr, VtGlobalGameStatusMgr::IsGC_SkeletonDataMgr,
                 VtGlobalGameStatusMgr::IsGC_RendererClippingByWidget, VtGlobalGameStatusMgr::IsGC_RoomEdit,
                 VtGlobalGameStatusMgr::IsGC_UIModeInit, VtStartBase::VtStartCreatedCount, VtLoadAsset::Quality,
                 VtAssetBundlesMgr::BaseDownloadingURL, VtAssetBundlesMgr::AssetBundleUnloadWithDestroy,
                 VtPrefabPool::UseCachingLoad, VtPrefabPool::IsDestroyAllDespawned),
        Remember(VtKit2dMaterialMgr::LoadType, VtKit2dMaterialMgr::RawAsyncLoadingCount,
                 VtKit2dMaterialMgr::UnLoadWaitSeconds, VtKit2dMaterialMgr::AllowMaterialForceUnLoad,
                 VtKit2dMaterialMgr::AllowDestroyAssetMaterial, VtKit2dMaterialMgr::UseLowTexture,
                 SkeletonRenderer::UseLateUpdateLimit),
        Remember(ObjectPoolManager::UseSpawnPool, ObjectPoolManager::UseCachingLoad,
                 ObjectPoolManager::IsDestroyAllDespawned, VtUIPanelFieldBalloon::IsDestroyAllDespawned,
                 VtObjectHandler::ZValueAutoSettingGap),
        Remember(VtRequest::LoginRes_Nimbo, VtRequest::LoginDBUser, VtUtil::MoveTabType),
    };
}

// Drops what is left of the exchange with the server, including responses already received and
// timers still running. Otherwise, they could affect the next session. ResetGlobalState calls this
// before Engine::Quit.
void ForgetSession() {
    VtGameServer::Reset();
    VtGameServerMessage::Reset();
    VtNetwork::ClearRecvResponses();
    CDTimer::ClearTimers();
    VtGameReset::Renew(VtServerConstants::Get());
}

// Clears the data that was read before the database, and the asset bundles before the remaining
// assets. ResetGlobalState calls this after the engine's objects are gone, since objects in use
// may still refer to the content.
void ForgetContent() {
    VtStringFormat::Clear();
    VtNetGameData::Clear();
    // Goes through the list of all tables, so a new table that is in this list needs no line here.
    for (DataTable* table : DataTable::All()) table->Clear();
    VtSqliteDBMgr::Clear();
    VtAssetBundlesMgr::DestroyAllAssetBundle();
    Assets::Reset();
}

}  // namespace

void ResetGlobalState() {
    // Initialized only when the function runs for the first time, and before the steps below
    // change anything. Later calls skip this line and reuse the saved values. The first call also
    // performs the whole reset.
    static const std::vector<std::function<void()>> restorers = RememberVariables();
    Engine::Reset();
    // Runs the stages one after another in ascending order, from 0 to StageCount - 1. A new stage
    // is included once StageCount covers it.
    for (int stage = 0; stage < VtGameReset::StageCount; ++stage) VtGameReset::Clear(VtGameReset::Stage(stage));
    ForgetSession();
    Engine::Quit();  // from here on, no manager is created
    // These two calls and ForgetContent come after Quit, so that touching a manager during the
    // clean-up doesn't bring it back to life.
    VtUIMode::Init(eVtUIMode::None);
    VtUIGlobalWindowMgr::Init();
    ForgetContent();
    // Quit is meant only for the clean-up above. The engine is reset a second time because the
    // game must be able to create its managers when it starts again.
    Engine::Reset();
    Touch::Reset();
    // Has to wait until the objects and the content are gone, because they may still use assets or
    // destroy some themselves.
    Asset::DestroyLeft();
    // Comes last, because the steps above may write to the remembered variables. If the values
    // were restored earlier, such a step could overwrite them, and the next start would begin with
    // different settings.
    for (const std::function<void()>& restore : restorers) restore();
}
