// Makes a field of plain ground without pictures for tests. VtFieldTileMgr::Get() then returns this field.
//
//     VtFieldTileMgr& field = MakePlainField({20, 20}, {{eVtFieldAreaKind::MovableNot, {5, 0}, {5, 8}}});
#pragma once

#include "engine/scene/Node.h"
#include "game/field/grid/VtFieldArea.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/grid/VtFieldZone.h"
#include "game/field/grid/VtPathfinder2D.h"

struct PlainArea {
    eVtFieldAreaKind kind;
    TileCoord start, end;  // both inclusive
    int32_t zone = 1;      // zones other than 1 are closed
};

// The grid has size.x by size.y tiles and begins at (0, 0). Zone 1 has a floor on the whole grid.
inline VtFieldTileMgr& MakePlainField(TileCoord size = {20, 20}, std::vector<PlainArea> areas = {}) {
    Node& root = Node::CreateInactive("Field");
    VtFieldTileMgr& field = root.Add<VtFieldTileMgr>();
    field.RealEndCoord = size;
    areas.push_back({eVtFieldAreaKind::RegionFloor, {0, 0}, size.Sub({1, 1})});
    for (const PlainArea& area : areas) {
        const std::string name = "Zone" + std::to_string(area.zone);
        Node& parent = root.Find(name) ? *root.Find(name) : Node::Create(name, &root);
        VtFieldZone& zone = parent.GetOrAdd<VtFieldZone>();
        zone.ZoneID = area.zone;
        zone.PresetState = area.zone == 1 ? eVtZoneState::Opened : eVtZoneState::Closed;
        Node::Create("Area", &parent).Add<VtFieldArea>().Info.Init(area.kind, area.start, area.end);
    }
    root.SetActive(true);
    field.SettingPathFinder_Walkables(false);
    return field;
}
