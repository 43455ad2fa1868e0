// A field without art for tests: one open zone of plain ground, loaded as VtFieldTileMgr::Get().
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

// The grid runs from (0, 0) up to `size`, which is exclusive. The last area, a RegionFloor of zone 1, covers it all.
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
