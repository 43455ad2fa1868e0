/*
 * Prepares managers and data tables in a fixed order: tweens, sounds, the tables with their index,
 * then the prefab pool. A stage that fails shows the quit box and ends the coroutine, so a later
 * stage runs only after the earlier ones have succeeded. One-frame waits and progress reports
 * separate the stages.
 */
#include "game/startup/VtTask_PreLoadingGameData.h"

#include "core/diagnostics/VtUtilCrash.h"
#include "data/indexes/VtNetGameData.h"
#include "data/store/VtGameDataMgr.h"
#include "data/store/VtSqliteDBMgr.h"
#include "game/sound/VtUISoundManager.h"
#include "game/startup/content/VtPrefabPool.h"
#include "game/startup/content/VtUtilBundle.h"
#include "generated/enums/eBundleNameType.h"
#include "ui/tween/VtUITweenAnimManager.h"

DESCRIBE_EMPTY(VtTask_PreLoadingGameData, VtTask_Base)

static void Report(const VtProgress& print, float factor) {
    if (print) print->Output(factor);
}

// Prepares a manager. If the manager can't be created, shows a message box that ends the game.
template <class Manager>
static bool Prepare(eReLoginKind kind) {
    Manager* manager = Manager::Get();
    if (!manager) {
        VtUtil::ShowQuitBox(kind);
        return false;
    }
    // The check happens at compile time: a manager without an accessible Init() still compiles,
    // and is then only created.
    if constexpr (requires { manager->Init(); }) manager->Init();
    return true;
}

Routine VtTask_PreLoadingGameData::_DoTask(VtProgress print) {
    if (!Prepare<VtUITweenAnimManager>(eReLoginKind::VtUITweenAnimManager_Is_Null)) co_return;
    co_await NextFrame();

    Report(print, 0.1f);
    if (!Prepare<VtUISoundManager>(eReLoginKind::VtUISoundManager_Is_Null)) co_return;
    co_await NextFrame();

    Report(print, 0.2f);
    // If there is no manager but m_IsDBCLoadComplete is already true, neither branch runs, and the
    // task goes straight on to the prefab pool.
    if (VtGameDataMgr* manager = VtGameDataMgr::IsInstancing() ? VtGameDataMgr::Get() : nullptr) {
        manager->Init();
        co_await StartRoutine(manager->_LoadAll(print ? print->Split(0.2f, 0.8f, 1) : nullptr));
        if (!VtGameDataMgr::m_IsDBCLoadComplete) {
            VtUtil::ShowQuitBox(eReLoginKind::VtGameDataMgr_Is_Broken);
            co_return;
        }
        VtSqliteDBMgr::Clear();
        co_await NextFrame();

        Report(print, 0.7f);
        VtNetGameData::Get();
        // Looks the manager up again, as it may have gone during the waits. The index has to be
        // built before this, and DestroyUnused() comes afterwards, when the manager no longer
        // holds its assets.
        if (VtGameDataMgr::IsInstancing()) VtGameDataMgr::Get()->GetNode().DestroyNow();
        VtUtil::UnloadAssetBundle(eBundleNameType::Singleton_GameData);
        Asset::DestroyUnused();
        co_await NextFrame();
        Report(print, 0.8f);
    } else if (!VtGameDataMgr::m_IsDBCLoadComplete) {
        // The tables aren't loaded, and there is no manager to load them.
        VtUtil::ShowQuitBox(eReLoginKind::VtGameDataMgr_Is_Broken);
        co_return;
    }

    if (!Prepare<VtPrefabPool>(eReLoginKind::VtPrefabPool_Is_Null)) co_return;
    co_await NextFrame();
    Report(print, 1);
}
