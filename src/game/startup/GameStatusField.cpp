// Unloads the field where the player is, such as the home, and loads the next one.
#include "core/scene/VtUtilTemplate.h"
#include "core/text/VtEnum.h"
#include "engine/base/Flags.h"
#include "engine/device/Device.h"
#include "game/characters/ObjectPoolManager.h"
#include "game/characters/VtObjectHandler.h"
#include "game/field/balloons/VtUIPanelFieldBalloon.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/platform/VtPlatformMgr.h"
#include "game/startup/content/VtLoadAsset.h"
#include "game/startup/content/VtPrefabPool.h"
#include "game/startup/VtGlobalGameStatusMgr.h"
#include "generated/data/DBC_FieldList.h"
#include "generated/enums/eBundleNameType.h"
#include "generated/enums/eVtSettingFieldOption.h"
#include "ui/layout/VtUILayout.h"

namespace {

// `print` may be null, in which case the loading runs without showing progress.
void Report(const VtProgress& print, float progress) {
    if (print) print->Output(progress);
}

}  // namespace

// Each pool has its own switch and is emptied only if that is set. Pools that don't exist are
// passed over.
void VtGlobalGameStatusMgr::DestroyDespawned() {
    if (ObjectPoolManager::instance && ObjectPoolManager::IsDestroyAllDespawned)
        ObjectPoolManager::instance->DestroyAllDespawned();
    if (VtPrefabPool::IsInstancing() && VtPrefabPool::IsDestroyAllDespawned) VtPrefabPool::Get()->DestroyAllDespawned();
    if (VtUILayout::IsDestroyAllDespawned) VtUILayout::DestroyAllDespawned(false);
}

// Replaces the loaded field by the one with this id, and reports progress from 0.1 to 1. If that
// field is already loaded, it ends at once without any report.
Routine VtGlobalGameStatusMgr::_FieldPrefabLoading(int32_t fieldId, eVtSettingFieldOption option, VtProgress print) {
    const VtFieldTileMgr* tiles = VtFieldTileMgr::Get();
    const std::optional<int32_t> loaded = tiles ? std::optional(tiles->FieldID) : std::nullopt;
    // Without a loaded field, `loaded` is empty and equals no id, so a first load goes on.
    if (loaded == fieldId) co_return;
    if (loaded) {
        VtObjectHandler::StopAllRoutinesInDic();
        tiles->GetNode().DestroyNow();  // the old doors and shared spots must be gone before new ones register
        Report(print, 0.1f);
    }
    // A first load, or an old field without a row in the table, skips the unloading and the wait.
    if (loaded && DBC_FieldList::GetData(*loaded, true)) {
        if (VtLoadAsset* assets = VtLoadAsset::Get())
            assets->UnloadAssetBundle(VtEnum::eBundleNameType_GetName(eBundleNameType::Field), true);
        if (HasFlag(option, eVtSettingFieldOption::DestoryAllDespawned)) {
            DestroyDespawned();
            Report(print, 0.2f);
            co_await EndOfFrame();
        }
        if (HasFlag(option, eVtSettingFieldOption::DestroyAllDespawnedBalloon) && VtUIPanelFieldBalloon::instance)
            VtUIPanelFieldBalloon::instance->DestroyAllDespawned();
        // Comes after the pools are emptied, because assets that despawned objects still hold
        // would count as used.
        Asset::DestroyUnused();
        Device::Get().ReleaseMemory();
        Report(print, 0.3f);
        co_await _WaitFieldChange(print);
        Report(print, 0.7f);
        co_await EndOfFrame();
        // The bundle was unloaded above, and the new field's template comes from it.
        VtUtil::BeginAssetBundle(eBundleNameType::Field);
    }
    // An id without a row creates no field, but the progress still reaches 1.
    if (const Row<DBC_FieldList> row = DBC_FieldList::GetData(fieldId, true))
        VtUtil::InstantiateTemplate(row->FieldPrefabName, eBundleNameType::Field);
    Report(print, 1);
}

// On devices with little memory, gives the system some time to free memory.
Routine VtGlobalGameStatusMgr::_WaitFieldChange(VtProgress print) {
    const float total = VtPlatformMgr::Option().FieldChangeWaitSeconds;
    const VtGlobalGameStatusMgr* manager = Get();
    // Without a configured time, or on devices whose memory isn't low, the loading goes on without
    // a pause.
    if (total <= 0 || !manager || manager->MemoryKind != eVtMemory::Low) co_return;
    for (float left = total; left > 0;) {
        co_await Seconds(std::min(left, 1.0f));
        left -= 1;
        // Moves the progress from 0.3 towards 0.7, where _FieldPrefabLoading continues. With a
        // total of 2 seconds, it reports 0.5 after the first second and 0.7 after the second one.
        Report(print, 0.3f + 0.4f * (1 - left / total));
        co_await EndOfFrame();
    }
}
