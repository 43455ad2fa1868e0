/*
 * Holds the steps that tasks share when they set up a field: progress output, loading the
 * template, and applying zone states. The progress helpers accept a null bar, so callers can run
 * the same code with or without a loading screen. Once LoadTemplate has finished, callers check
 * IsSceneReady before they touch the grid or the objects.
 */
#include "game/field/setting/SettingFieldSteps.h"

#include "core/scene/VtUtilTemplate.h"
#include "game/edit/skins/VtFieldSkinManager.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/model/CDField.h"
#include "game/field/model/CDZone.h"
#include "game/field/objects/ObjectManager.h"
#include "game/startup/VtGlobalGameStatusMgr.h"
#include "generated/enums/eBundleNameType.h"

VtProgress SettingFieldSteps::Part(const VtProgress& print, float start, float end, float parts) {
    return print ? print->Split(start, end, parts) : nullptr;
}

void SettingFieldSteps::Report(const VtProgress& print, float progress) {
    if (print) print->Output(progress);
}

Routine SettingFieldSteps::Pause(VtProgress print, float progress) {
    if (!print) co_return;
    print->Output(progress);
    // The wait gives the bar a chance to be drawn. Without a bar this line isn't reached, so Pause
    // costs no frame.
    co_await EndOfFrame();
}

Routine SettingFieldSteps::LoadTemplate(int32_t fieldId, eVtSettingFieldOption option, VtProgress print) {
    co_await VtGlobalGameStatusMgr::_FieldPrefabLoading(fieldId, option, std::move(print));
    // Replaces the skin manager, since its asset bundle was unloaded with the previous field.
    if (VtFieldSkinManager::instance) VtFieldSkinManager::instance->GetNode().DestroyNow();
    VtUtil::InstantiateTemplate("FieldSkinManager", eBundleNameType::Field);
}

bool SettingFieldSteps::IsSceneReady() { return VtFieldTileMgr::Get() && ObjectManager::instance; }

void SettingFieldSteps::SettingZoneStates(const CDField& field) {
    // The grid is used unchecked, so IsSceneReady must have returned true just before.
    for (const auto& [zoneId, zone] : field.ZoneDic) VtFieldTileMgr::Get()->SetZoneState(zoneId, zone->ZoneState);
}
