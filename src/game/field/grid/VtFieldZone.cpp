/*
 * Applies a zone's state to a field object and finds the zone's areas by kind. The area search
 * relies on MyAreaList, which the tile manager's CollectChildZones fills.
 */
#include "game/field/grid/VtFieldZone.h"

#include "engine/asset/Fields.h"
#include "game/field/grid/VtFieldArea.h"
#include "game/field/objects/VtFieldObject.h"

DESCRIBE(VtFieldZone, Component, FIELD(ZoneID), FIELD(PresetState), FIELD(DefaultFieldObject_VisibleKind),
         FIELD(DefaultFieldObject_VisibleColorTrue), FIELD(DefaultFieldObject_VisibleColorFalse))

void VtFieldZone::SettingVisible(VtFieldObject& fieldObject) const {
    // Only one effect applies: toggling leaves the tint alone, and tinting leaves the active state
    // alone.
    if (DefaultFieldObject_VisibleKind == VtFieldVisible::eKind::ToggleActive)
        return fieldObject.SetObjectActive(IsOpened());
    fieldObject.SetSpriteVisibleColor(
        eVisibleColor::Field, IsOpened() ? DefaultFieldObject_VisibleColorTrue : DefaultFieldObject_VisibleColorFalse);
}

VtFieldArea* VtFieldZone::GetFieldArea(eVtFieldAreaKind kind) const {
    for (const Ref<VtFieldArea>& area : MyAreaList)
        if (area && area->Info.AreaKind == kind) return area.Get();
    return nullptr;
}
