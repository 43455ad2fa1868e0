// A walk as players in the square and the guild hall tell each other of it: the JSON text in a move message.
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

    // Another player's walk. Null unless it can be replayed on this field; the character then belongs on the tile
    // that the message names. A pet's path that can't be replayed is dropped.
    static std::optional<MovePathData> Read(std::string_view json, VtFieldTileMgr& field);
    // How far the walk has come, for VtFieldDepthTrigger::MoveByPath. Never negative.
    float PassSecond() const;

    Date StartDateTime;   // in the server's time
    Point targetPostion;  // the target tile's low corner in the world
    VtWaypointMap MovePaths = VtWaypointMap::Empty(), MovePetPaths = VtWaypointMap::Empty();
    RECORD_TYPE(MovePathData)
};
