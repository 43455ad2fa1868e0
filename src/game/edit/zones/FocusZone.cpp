#include "game/edit/zones/FocusZone.h"

#include "game/field/camera/CameraCtrl.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/grid/VtFieldZone.h"

void SetFocusZone(int32_t zoneId) {
    const VtFieldTileMgr* tiles = VtFieldTileMgr::Get();
    VtFieldZone* zone = tiles ? tiles->GetFieldZone(zoneId) : nullptr;
    if (zone && CameraCtrl::instance) CameraCtrl::instance->FocusTarget(zone->GetNode(), 0);
}
