/*
 * Finds a zone's node by its id and points the camera at it, allowing for the part of the screen
 * that the zone editor covers.
 */
#include "game/edit/zones/FocusZone.h"

#include "game/edit/zones/VtUIWindowZoneEdit.h"
#include "game/field/camera/CameraCtrl.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/grid/VtFieldZone.h"
#include "ui/window/VtUIMode.h"

void SetFocusZone(int32_t zoneId) {
    const VtFieldTileMgr* tiles = VtFieldTileMgr::Get();
    if (const VtFieldZone* zone = tiles ? tiles->GetFieldZone(zoneId) : nullptr) SetFocusZone(zone->GetNode());
}

void SetFocusZone(Node& zone) {
    // GetCoveredPart() is 0 while the list has its normal size, the same value as without the
    // editor.
    const VtUIWindowZoneEdit* editor = VtUIMode::WindowZoneEdit().IfShown();
    if (CameraCtrl::instance) CameraCtrl::instance->FocusTarget(zone, 0, editor ? editor->GetCoveredPart() : 0);
}
