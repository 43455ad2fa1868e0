/*
 * Links the field's zones, areas and visible parts, and answers questions about which areas and
 * objects belong to which zone. CollectChildZones must run first, because the other methods find
 * zones through mZoneDic. Setting a zone's state only stores it; UpdateZoneVisible then applies
 * the states to the visible parts and the objects. The area searches go through the cached list of
 * FieldAreas and can leave out areas whose zone isn't open.
 */
#include "engine/scene/Node.h"
#include "game/field/grid/VtFieldArea.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/grid/VtFieldZone.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/scenery/VtFieldStaticObject.h"

namespace {

bool IsOneOf(const VtFieldArea& area, VtFieldTileMgr::AreaKinds kinds) {
    return std::ranges::find(kinds, area.Info.AreaKind) != kinds.end();
}

// The same area can be reached from the zone's node and from a visible part, so areas already in
// the list are skipped.
void AddAreasBelow(const Node& object, VtFieldZone& zone) {
    for (VtFieldArea* area : object.GetAllBelow<VtFieldArea>(true))
        if (std::ranges::find(zone.MyAreaList, area, &Ref<VtFieldArea>::Get) == zone.MyAreaList.end())
            zone.MyAreaList.push_back(area);
}

}  // namespace

void VtFieldTileMgr::CollectChildZones() {
    mZoneDic.clear();
    for (VtFieldZone* zone : GetNode().GetAllBelow<VtFieldZone>(true)) {
        zone->MyAreaList.clear();
        // A zone that Add turns down is switched off, and its area list stays empty.
        if (mZoneDic.Add(zone->ZoneID, zone))
            AddAreasBelow(zone->GetNode(), *zone);
        else
            zone->GetNode().SetActive(false);
    }
    Visibles.clear();
    // This needs the finished mZoneDic. A part lends its areas to a zone only if its sole
    // condition is that this zone is open.
    for (VtFieldVisible* part : GetNode().GetAllBelow<VtFieldVisible>(true)) {
        Visibles.push_back(part);
        const int32_t zoneId = part->GetUniqueZoneID();
        if (VtFieldZone* zone = zoneId > 0 ? GetFieldZone(zoneId) : nullptr) AddAreasBelow(part->GetNode(), *zone);
    }
}

VtFieldZone* VtFieldTileMgr::GetFieldZone(int32_t zoneId) const {
    const Ref<VtFieldZone>* zone = mZoneDic.Find(zoneId);
    return zone ? zone->Get() : nullptr;
}

std::vector<VtFieldZone*> VtFieldTileMgr::GetZoneList() const {
    std::vector<VtFieldZone*> zones;
    for (const auto& [id, zone] : mZoneDic)
        if (zone) zones.push_back(zone.Get());
    return zones;
}

std::vector<int32_t> VtFieldTileMgr::GetOpenZoneIdList() const {
    std::vector<int32_t> ids;
    for (const auto& [id, zone] : mZoneDic)
        if (zone && zone->IsOpened()) ids.push_back(id);
    return ids;
}

std::vector<VtFieldArea*> VtFieldTileMgr::GetZoneAreaList(int32_t zoneID) const {
    std::vector<VtFieldArea*> areas;
    if (const VtFieldZone* zone = GetFieldZone(zoneID))
        for (const Ref<VtFieldArea>& area : zone->MyAreaList)
            if (area) areas.push_back(area.Get());
    return areas;
}

void VtFieldTileMgr::SetZonePresetState(int32_t zoneID, eVtZoneState state) {
    // This doesn't change the state of a zone that already has a current state, since CurrentState
    // prefers that one.
    if (VtFieldZone* zone = GetFieldZone(zoneID)) zone->PresetState = state;
}

void VtFieldTileMgr::SetZoneState(int32_t zoneID, eVtZoneState state) {
    if (VtFieldZone* zone = GetFieldZone(zoneID)) zone->SetCurrentState(state);
}

void VtFieldTileMgr::UpdateZoneVisible() {
    const bool isGuildHall = ObjectManager::GetCurFieldType() == FieldType::Association;
    for (const Ref<VtFieldVisible>& part : Visibles)
        if (part) part->SettingVisible(mZoneDic, isGuildHall);

    IsChanged_FieldObjects = true;  // objects may have entered or left locked zones
    for (const Ref<VtFieldObject>& object : std::vector(GetFieldObjects(true))) {
        // Static objects keep their visibility; zones affect them only through the visible parts.
        if (!object || object->GetType().Is(VtFieldStaticObject::type)) continue;
        const int32_t zoneId = object->CurrentLockZoneID;
        if (const VtFieldZone* zone = zoneId >= 1 ? GetFieldZone(zoneId) : nullptr) {
            zone->SettingVisible(*object);
        } else {
            // Undoes the hiding or tint from a zone that the object has since left.
            object->SetObjectActive(true);
            object->SetSpriteVisibleColor(eVisibleColor::Field, Color(1));
        }
    }
}

const std::vector<Ref<VtFieldArea>>& VtFieldTileMgr::FieldAreas() {
    // While authoring, each call rebuilds the list and destroys the old one, so don't call this
    // again while looping over an earlier result.
    if (!mFieldAreas || IsAuthoring) {
        const std::vector<VtFieldArea*> areas = GetNode().GetAllBelow<VtFieldArea>(true);
        mFieldAreas.emplace(areas.begin(), areas.end());
    }
    return *mFieldAreas;
}

bool VtFieldTileMgr::IsLocked(const VtFieldArea& area) const {
    const int32_t zoneId = area.MyControlZoneID();
    const VtFieldZone* zone = zoneId >= 1 ? GetFieldZone(zoneId) : nullptr;
    // An area without a known zone counts as unlocked.
    return zone && !zone->IsOpened();
}

std::vector<VtFieldArea*> VtFieldTileMgr::GetAreaList(bool ignoreZoneVisible, AreaKinds areaKinds) {
    std::vector<VtFieldArea*> found;
    for (const Ref<VtFieldArea>& area : FieldAreas())
        if (area && IsOneOf(*area, areaKinds) && (ignoreZoneVisible || !IsLocked(*area))) found.push_back(area.Get());
    return found;
}

std::vector<VtFieldArea*> VtFieldTileMgr::CheckInAreas(TileCoord coord, bool ignoreZoneVisible, bool wallMousePick,
                                                       AreaKinds searchKinds) {
    std::vector<VtFieldArea*> found;
    if (!CheckInRealArea(coord)) return found;
    for (const Ref<VtFieldArea>& area : FieldAreas()) {
        if (!area || !area->Info.CheckInArea(coord, wallMousePick)) continue;
        // An empty `searchKinds` accepts every kind here, whereas GetAreaList finds nothing for an
        // empty list.
        if ((searchKinds.size() == 0 || IsOneOf(*area, searchKinds)) && (ignoreZoneVisible || !IsLocked(*area)))
            found.push_back(area.Get());
    }
    return found;
}

// Picks the zone of the area that holds the most of the object's tiles. An object placed on
// another one is judged by the tiles of that parent.
int32_t VtFieldTileMgr::FindFieldObjectZoneID(VtFieldObject& fieldObj) {
    using enum eVtFieldAreaKind;
    const bool isOnWall = fieldObj.ObjectKind == eVtFieldObjectKind::Furniture_Wall;
    const VtFieldObject* parent = fieldObj.PutonAreaKind != eVtPutonAreaKind::None ? fieldObj.PutonParent() : nullptr;
    const std::vector<TileCoord>& tiles = (parent ? *parent : fieldObj).AreaInfo.GetTileCoords();

    const VtFieldArea* best = nullptr;
    ptrdiff_t most = 0;
    for (const Ref<VtFieldArea>& area : FieldAreas()) {
        if (!area || !IsOneOf(*area, {isOnWall ? Wall : Floor, isOnWall ? RegionWall : RegionFloor})) continue;
        const ptrdiff_t count =
            std::ranges::count_if(tiles, [&](TileCoord tile) { return area->Info.CheckInArea(tile); });
        // On a tie the earlier area wins, and an area with no matching tile is never chosen.
        // Counts of 1, 3 and 3 select the second area.
        if (count <= most) continue;
        most = count;
        best = area.Get();
    }
    // 0 stands for no zone, which fits the tests for ids of at least 1 elsewhere.
    return best ? best->MyControlZoneID() : 0;
}

std::vector<TileCoord> VtFieldTileMgr::GetDoorTileCoords() {
    // Doors in locked zones count too, but only the first door area supplies tiles.
    const std::vector<VtFieldArea*> doors = GetAreaList(true, {eVtFieldAreaKind::Door});
    return doors.empty() ? std::vector<TileCoord>() : doors.front()->Info.GetTileCoords();
}
