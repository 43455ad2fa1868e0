/*
 * Checks path finding on small grids drawn as text, where each test builds a field with Grid and
 * asks its VtPathfinder2D for paths, lines or free tiles. Tiles are numbered row by row from 0, so
 * on a grid 10 wide tile 12 is at x = 2, y = 1. Expected paths are written as text and compared
 * with what Walk makes of the result. Two independent calculations serve as a reference:
 * TraceCells for the tiles that a line crosses, and a breadth-first search for the length of the
 * shortest path.
 */
#include <gmock/gmock.h>

#include "engine/base/Random.h"
#include "engine/scene/Engine.h"
#include "game/field/PlainField.h"

namespace {

using testing::ElementsAre;
constexpr eVtWalkableKind Walker = eVtWalkableKind::CharObject;

struct PathFinderTest : testing::Test {
    // The fields that Grid made are global to the engine, so they must go before the next test
    // builds its own.
    ~PathFinderTest() override { Engine::Reset(); }

    // The first row has y = 0. An 'x' is a blocked tile.
    static VtPathfinder2D& Grid(const std::vector<std::string>& rows, TileCoord start = {}) {
        // The node stays inactive until the size and the blocked tiles are set, so the field
        // doesn't start up without them. The width is taken from the first row, so the rows must
        // be equally long. The end coordinate is exclusive.
        Node& root = Node::CreateInactive("Field");
        VtFieldTileMgr& field = root.Add<VtFieldTileMgr>();
        field.RealStartCoord = start;
        field.RealEndCoord = start.Add({int32_t(rows[0].size()), int32_t(rows.size())});
        field.UnwalkableRows = rows;
        root.SetActive(true);
        field.UpdatePathFinder();
        return field.PathFinder();
    }

    // Returns the path as text. For example, "0[0 1] 2-" leads from waypoint 0 over the tiles 0 and 1 to waypoint 2.
    static std::string Walk(VtPathfinder2D& grid, TileCoord from, TileCoord to, eVtWalkableKind kind = Walker) {
        VtWaypointMap map{{7, {7}}};  // an earlier path, which FindPath must remove
        if (!grid.FindPath(kind, from, to, map)) return map.empty() ? "no way" : "a stale map";
        std::string text;
        // The map is read in path order, not sorted by key: a path from tile 1 to tile 0 gives
        // "1[1 0] 0-". A waypoint without a list is written as "-", one with an empty list as
        // "[]".
        for (const auto& [key, crossed] : map) {
            text += (text.empty() ? "" : " ") + std::to_string(key) + (crossed.IsNone() ? "-" : "[");
            // The first id is recognized by its address, because its value could occur again later
            // in the list.
            for (const int32_t& id : crossed) text += (&id == &crossed[0] ? "" : " ") + std::to_string(id);
            if (!crossed.IsNone()) text += "]";
        }
        return text;
    }
};

// The tiles on the line from a to b. Other players' games calculate them like this, and VtPathfinder2D must agree.
std::vector<int32_t> TraceCells(ArrayCoord a, ArrayCoord b, int32_t width) {
    std::vector<int32_t> ids{a.x + a.y * width};
    const bool isSteep = std::abs(b.y - a.y) > std::abs(b.x - a.x);
    // Steep lines are traced with x and y exchanged, so the loop can always step along the longer
    // axis. The ids are calculated with the axes changed back.
    if (isSteep) a = {a.y, a.x}, b = {b.y, b.x};
    const bool isBackward = b.x < a.x;
    // Backward lines are traced from their other end, and each tile is inserted right after the
    // first id to restore the order. This makes the two directions differ: from 0 to 13 on a grid
    // 10 wide the list is 0 1 2 12, without the end, but from 13 to 0 it is 13 12 2 1 0, with the
    // end.
    if (isBackward) std::swap(a, b);
    // The line is walked in quarter tiles. From (0, 0) to (3, 1), dx = 12, dy = 4 and the error
    // starts at -4. y grows at x = 1, 4, 7 and 10, and with the fourth step it reaches the next
    // row, which adds tile 12.
    const int32_t dx = 4 * (b.x - a.x), dy = 4 * std::abs(b.y - a.y);
    for (int32_t x = 4 * a.x, y = 4 * a.y, error = 2 * dy - dx; x < 4 * b.x; ++x) {
        if (error >= 0) y += a.y < b.y ? 1 : -1;
        error += error >= 0 ? 2 * (dy - dx) : 2 * dy;
        const int32_t id = isSteep ? y / 4 + x / 4 * width : x / 4 + y / 4 * width;
        // Several quarter steps fall on the same tile, which must be listed once.
        if (std::ranges::find(ids, id) == ids.end()) ids.insert(isBackward ? ids.begin() + 1 : ids.end(), id);
    }
    return ids;
}

}  // namespace

TEST_F(PathFinderTest, APathListsItsWaypointsAndTheTilesBetweenThem) {
    VtPathfinder2D& grid = Grid({"..........",  //
                                 "..........",  //
                                 "xxxxxx.xxx",  //
                                 ".......x.."});
    const struct {
        TileCoord from, to;
        const char* map;
    } cases[] = {
        {{2, 0}, {2, 0}, "2[]"},
        {{0, 0}, {1, 0}, "0[0] 1-"},
        {{1, 0}, {0, 0}, "1[1 0] 0-"},
        {{0, 0}, {1, 1}, "0[0 10] 11-"},
        {{1, 1}, {0, 0}, "11[11 10 0] 0-"},
        {{0, 0}, {3, 1}, "0[0 1 2 12] 13-"},
        {{3, 1}, {0, 0}, "13[13 12 2 1 0] 0-"},
        {{0, 2}, {0, 0}, "20- 10[10 0] 0-"},  // from a blocked tile
        {{0, 0}, {0, 2}, "no way"},           // onto a blocked tile
        {{0, 0}, {9, 3}, "no way"},           // into a closed area
        // These paths would begin or end outside the grid.
        {{3, 0}, {-1, 0}, "no way"},
        {{3, 0}, {10, 0}, "no way"},
        {{0, -1}, {3, 0}, "no way"},
        {{0, 0}, {0, 4}, "no way"},
    };
    for (const auto& [from, to, map] : cases) EXPECT_EQ(Walk(grid, from, to), map) << from.ToString() << to.ToString();
    // Blocked tiles don't stop the kind None: the line passes tile 20, which no Walker may enter.
    EXPECT_EQ(Walk(grid, {0, 1}, {0, 3}, eVtWalkableKind::None), "10[10 20] 30-");
}

TEST_F(PathFinderTest, DiagonalStepsMaySqueezeBetweenBlockedTiles) {
    // The grid doesn't begin at (0, 0), so this also checks that ids count from its start: (-4, 8)
    // is tile 1 + 1 * 2 = 3.
    VtPathfinder2D& grid = Grid({".x", "x."}, {-5, 7});
    EXPECT_EQ(Walk(grid, {-5, 7}, {-4, 8}), "no way");
    grid.MoveDiagonal = true;
    // Neither waypoint has a list of crossed tiles, because a straight line from 0 to 3 would
    // touch the blocked tile 2.
    EXPECT_EQ(Walk(grid, {-5, 7}, {-4, 8}), "0- 3-");
}

TEST_F(PathFinderTest, LinesCrossTheSameTilesAsForOtherPlayers) {
    // The grid has 12 by 11 = 132 tiles. As it isn't square, mixing up width and height would
    // show.
    VtPathfinder2D& grid = Grid(std::vector(11, std::string(12, '.')));
    std::vector<int32_t> ids;
    for (int32_t a = 0; a < 132; ++a) {
        for (int32_t b = 0; b < 132; ++b) {
            // The same vector is used for each pair, so the call must also drop the ids of the
            // previous line.
            ASSERT_TRUE(grid.IsBresenhamLine_WalkableCheck(Walker, a, b, ids));
            ASSERT_EQ(ids, TraceCells(grid.MakeArrayCoordByID(a), grid.MakeArrayCoordByID(b), 12)) << a << " " << b;
        }
    }
}

TEST_F(PathFinderTest, PathsThroughMazesAreShortestAndTouchNoBlockedTile) {
    constexpr int32_t Side = 24;
    // The fixed seed gives the same mazes in each run, so a failure can be repeated.
    Random::Generator().seed(1);
    for (int round = 0; round < 20; ++round) {
        std::vector rows(Side, std::string(Side, '.'));
        // A tile can be drawn twice, so 150 is the upper limit of blocked tiles.
        for (int i = 0; i < 150; ++i) rows[Random::Index(Side)][Random::Index(Side)] = 'x';
        rows[12][12] = '.';
        VtPathfinder2D& grid = Grid(rows);

        // A breadth-first search from (12, 12) stores the fewest straight steps to each tile that
        // can be reached. emplace refuses a tile that is already known, so its first and shortest
        // distance stays and the search ends.
        std::map<TileCoord, size_t> steps{{{12, 12}, 0}};
        for (std::deque<TileCoord> open{{12, 12}}; !open.empty(); open.pop_front())
            for (const TileCoord step : {TileCoord{1, 0}, {-1, 0}, {0, 1}, {0, -1}})
                if (const TileCoord next = open.front().Add(step); grid.IsWalkable(Walker, next))
                    if (steps.emplace(next, steps[open.front()] + 1).second) open.push_back(next);

        for (int32_t goal = 0; goal < Side * Side; ++goal) {
            const TileCoord tile = grid.MakeTileCoordByID(goal);
            VtWaypointMap map;
            // Goals that are blocked or closed in are tried too, and for them FindPath must return
            // false.
            ASSERT_EQ(grid.FindPath(Walker, {12, 12}, tile, map), steps.contains(tile));
            if (map.empty()) continue;
            // The first path includes both the start and the goal, so it has one tile more than it
            // has steps. For the start itself that is 1.
            ASSERT_EQ(grid.DebugFirstPathIDs.size(), steps[tile] + 1);
            ASSERT_EQ(grid.DebugFinalPathIDs.back(), goal);
            ASSERT_TRUE(grid.IsValidPath(map));
            for (const auto& [key, crossed] : map)
                for (const int32_t id : crossed) ASSERT_TRUE(grid.IsWalkable(Walker, grid.MakeTileCoordByID(id)));
        }
    }
}

TEST_F(PathFinderTest, LargeObjectsNeedFourFreeTiles) {
    VtPathfinder2D& grid = Grid({"....", "....", "..x."});
    std::string fits;
    for (int32_t id = 0; id < 12; ++id)
        fits += grid.IsWalkable(eVtWalkableKind::FieldObject2, grid.MakeTileCoordByID(id)) ? 'o' : '.';
    // The object covers its tile and the neighbours to the right, above and diagonally between
    // them. Tile 5 fails because it needs the blocked tile 10, tile 3 because it would stick out
    // on the right.
    EXPECT_EQ(fits, "ooo.o.......");
}

TEST_F(PathFinderTest, AnotherPlayersPathMustStayOnTheGrid) {
    VtPathfinder2D& grid = Grid({"...", "..."});
    // The grid has the tiles 0 to 5, so 6 and -1 are just outside. An empty map isn't a valid path
    // either.
    const std::pair<VtWaypointMap, bool> cases[] = {
        {{{0, {0, 1}}, {5, nullptr}}, true},  {{}, false},
        {{{0, {0, 1}}, {6, nullptr}}, false}, {{{0, {0, -1}}, {5, nullptr}}, false},
        {{{0, List<int32_t>(99)}}, false},
    };
    for (const auto& [map, isValid] : cases) EXPECT_EQ(grid.IsValidPath(map), isValid);
}

TEST_F(PathFinderTest, FindsTheFreeTilesAroundAnObjectAndNearestToIt) {
    VtPathfinder2D& grid = Grid({"...x..", ".x...."});
    const TileCoord pair[] = {{0, 0}, {1, 0}};
    // The neighbours are collected for each tile of the pair in turn, diagonal ones included. (0,
    // 1) borders on both tiles and is therefore listed twice.
    EXPECT_THAT(grid.GetSurroundTileCoords(Walker, pair, true),
                ElementsAre(TileCoord{0, 1}, TileCoord{2, 0}, TileCoord{0, 1}, TileCoord{2, 1}));
    // Without the check for walkable tiles, the blocked (1, 1) is added, again once for each tile
    // of the pair: 4 + 2 = 6.
    EXPECT_EQ(grid.GetSurroundTileCoords(Walker, pair, false).size(), 6u);
    EXPECT_EQ(grid.EndNodeNeighbourCheck(Walker, 2, 0, 1).size(), 3u);
    // The line is blocked only at x = 3, and the expected answer is the free tile just behind
    // that. The next line ends on the blocked tile, so nothing is left behind it.
    EXPECT_EQ(grid.GetWalkableFirstByBresenhamLine(Walker, {5, 0}, {0, 0}, false), (TileCoord{2, 0}));
    EXPECT_EQ(grid.GetWalkableFirstByBresenhamLine(Walker, {5, 0}, {3, 0}, false), std::nullopt);
}
