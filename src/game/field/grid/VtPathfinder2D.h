// Finds the way across the loaded field by an A* search over the tiles, and thins it to a few straight segments.
// VtFieldTileMgr builds the grid for the search, and refreshes the walkable flags.
#pragma once

#include <span>

#include "engine/scene/Component.h"
#include "game/field/grid/VtFieldTileInfo.h"

// The path of a walk, which is also sent to other players' devices. The keys are the node ids of the turning points, in
// order. Each value lists the tiles on the way to the next turning point. Some values are null, such as the goal's.
using VtWaypointMap = Dict<int32_t, List<int32_t>>;

// A tile as the path finder sees it.
struct VtNode {
    int32_t x = 0, y = 0;   // array coordinates
    glm::vec3 position{0};  // the tile's bottom corner in the world
    int32_t ID = 0;
};

class VtPathfinder2D final : public Component {
    CLASS_TYPE(VtPathfinder2D)

public:
    static constexpr int32_t BresenhamDivCount = 4;  // Bresenham lines divide each side of a tile into this many cells

    VtPathfinder2D();
    ~VtPathfinder2D() override;

    // infoArray must contain one tile for each node, row by row. `endCoord` is exclusive.
    void Create2DMap(TileCoord startCoord, TileCoord endCoord, std::span<const VtFieldTileInfo> infoArray);
    void SettingWalkables(std::span<const VtFieldTileInfo> infoArray);  // until it is called, all nodes are blocked

    // Finds a path, even from a blocked start. If there is no path, returns false and empties `resultPaths`.
    bool FindPath(eVtWalkableKind kind, TileCoord startCoord, TileCoord endCoord, VtWaypointMap& resultPaths);
    bool FindPath(eVtWalkableKind kind, int32_t startID, int32_t endID, VtWaypointMap& resultPaths);
    // Whether a path from another device can be walked here. The path must not be empty, must contain only nodes of
    // this grid, and must have no segment that is too long for this grid.
    bool IsValidPath(const VtWaypointMap& paths) const;

    // Whether a tile can be walked on. False for tiles outside the grid. The second form takes the x and y of an
    // ArrayCoord.
    bool IsWalkable(eVtWalkableKind kind, TileCoord tileCoord) const;
    bool IsWalkable(eVtWalkableKind kind, int32_t x, int32_t y) const;
    // The node with this id, or null if the id is off the grid.
    const VtNode* GetNode(int32_t id) const;
    using Component::GetNode;
    // The neighbours of the listed tiles, without the listed tiles themselves. A neighbour appears once for every
    // listed tile that it touches.
    std::vector<TileCoord> GetSurroundTileCoords(eVtWalkableKind kind, std::span<const TileCoord> tileList,
                                                 bool onlyWalkable) const;
    // The walkable nodes on the square ring that surrounds the array cell (x, z) at distance r.
    std::vector<VtNode> EndNodeNeighbourCheck(eVtWalkableKind kind, int32_t x, int32_t z, int32_t r) const;
    // Whether a straight line avoids all blocked tiles. If so, `lineIDs` receives the tiles of the line in order. In
    // some directions, the tile `endID` is neither checked nor listed, so check it separately.
    bool IsBresenhamLine_WalkableCheck(eVtWalkableKind kind, int32_t startID, int32_t endID,
                                       std::vector<int32_t>& lineIDs) const;
    // The last tile that one can reach when walking straight from `endCoord` towards `startCoord`.
    std::optional<TileCoord> GetWalkableFirstByBresenhamLine(eVtWalkableKind kind, TileCoord startCoord,
                                                             TileCoord endCoord, bool ignoreStart) const;

    // A node's id is x + y * CreateWidth. For a tile outside the grid, the id is meaningless.
    int32_t MakeIDByTileCoord(TileCoord coord) const;
    int32_t MakeIDByArrayCoord(int32_t x, int32_t y) const { return x + y * CreateWidth; }
    ArrayCoord MakeArrayCoordByID(int32_t id) const;
    TileCoord MakeTileCoordByID(int32_t id) const;

    // The cost of a step from (x, y) to its neighbour (j, i). GetHeuristics estimates the cost of the way from a to b.
    static int32_t GetMovementCost(int32_t x, int32_t y, int32_t j, int32_t i) { return x == j || y == i ? 10 : 14; }
    int32_t GetHeuristics(ArrayCoord a, ArrayCoord b) const;
    // The squared distance between two nodes, and the sum of such distances along a chain of nodes.
    int32_t SqrMagnitude(int32_t startID, int32_t endID) const;
    int32_t SqrMagnitude(std::span<const int32_t> nodeIDs) const;

    // The .template file sets these members.
    int32_t HeuristicAggression = 0;  // a value above 0 makes searches greedier
    bool MoveDiagonal = false;
    bool DrawWalkableGizmo = false, DrawFindPathGizmo = true, DrawCrossPathGizmo = false;

    // Draws debug lines over the field, and removes the previous ones. The three switches above select the lines.
    void DrawGizmos();

    int32_t CreateWidth = 0, CreateHeight = 0;
    TileCoord StartCoord;  // the tile of node 0
    // DrawGizmos uses these results of the last search: the original path, the straightened path, and the tiles under
    // the straightened path.
    std::vector<int32_t> DebugFirstPathIDs, DebugFinalPathIDs, DebugCrossPathIDs;

private:
    class Search;

    bool IsOnGrid(int32_t x, int32_t y) const {
        return uint32_t(x) < uint32_t(CreateWidth) && uint32_t(y) < uint32_t(CreateHeight);
    }
    bool IsOpen(eVtWalkableKind kind, int32_t id) const { return (int32_t(kind) & ~walkable[size_t(id)]) == 0; }
    void OpenGuildHallZones();
    void ForgetLastSearch();
    bool IsLineOpen(eVtWalkableKind kind, const VtNode& start, const VtNode& end) const;
    void ThinPath(eVtWalkableKind kind, std::span<const int32_t> path, VtWaypointMap& resultPaths);

    // The nodes by id. Their eVtWalkableKind flags are stored separately in `walkable`, so that a search reads little
    // memory.
    std::vector<VtNode> Map;
    std::vector<uint8_t> walkable;
    std::unique_ptr<Search> search;
};
