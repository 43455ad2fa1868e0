// A walk in the square or the guild hall. A move message carries it to the other players, as JSON text.
#pragma once

#include "engine/base/Date.h"
#include "game/field/grid/VtPathfinder2D.h"

class VtFieldTileMgr;

struct MovePathData {
    struct Point {
        float x = 0, y = 0;
        RECORD_TYPE(Point)
    };

    // The player's own walk, which starts now.
    static MovePathData Make(VtFieldTileMgr& field, TileCoord target, VtWaypointMap paths, VtWaypointMap petPaths);
    std::string ToJson() const;

    // Reads another player's walk. Returns null if the path is invalid in this field. If only the pet's path is
    // invalid, MovePetPaths is empty.
    static std::optional<MovePathData> Read(std::string_view json, VtFieldTileMgr& field);
    // The seconds since the walk began, for VtFieldDepthTrigger::MoveByPath. Never negative.
    float PassSecond() const;

    Date StartDateTime;   // in the server's time
    Point targetPostion;  // VtFieldTileMgr::GetWorldPosByTileCoord of the target tile
    VtWaypointMap MovePaths = VtWaypointMap::Empty(), MovePetPaths = VtWaypointMap::Empty();
    RECORD_TYPE(MovePathData)
};
