// Measures how long it takes to find a path, to rebuild the tile status, and to check where objects may stand.
#include <benchmark/benchmark.h>

#include "bench/game/Compare.h"
#include "engine/base/Random.h"
#include "engine/scene/Engine.h"
#include "game/field/objects/VtFieldObject.h"
#include "game/field/PlainField.h"

namespace {

// Tile ids count row by row, so id = y * Side + x. The game's fields are made with the same side,
// which lets one id name the same tile in both searches.
constexpr int32_t Side = 100;
constexpr eVtWalkableKind Walker = eVtWalkableKind::CharObject;

// A plain breadth-first search over a grid of flags, with its arrays kept between searches.
struct BreadthFirst {
    // The parent array also marks visited tiles: -1 means not reached, and the start is its own
    // parent. After a success, path runs from the goal back to the tile after the start, and it is
    // empty if both are the same. After a failure it still holds the previous result. The start
    // tile is not checked for being open, while a blocked goal is never reached.
    bool Find(int32_t start, int32_t goal) {
        parent.assign(isOpen.size(), -1);
        parent[size_t(start)] = start;
        queue = {start};
        // Tiles are never removed from the queue. The index moves along it instead, and the search
        // stops as soon as the goal has a parent.
        for (size_t next = 0; next < queue.size() && parent[size_t(goal)] < 0; ++next) {
            const int32_t id = queue[next], x = id % Side, y = id / Side;
            const auto reach = [&](bool isOnGrid, int32_t other) {
                // The grid test must come first, because a neighbour's id can be negative or lie
                // in another row. From id 99 (x 99, y 0), for example, id + 1 is 100, which is the
                // tile at x 0, y 1.
                if (!isOnGrid || !isOpen[size_t(other)] || parent[size_t(other)] >= 0) return;
                parent[size_t(other)] = id;
                queue.push_back(other);
            };
            reach(y > 0, id - Side);
            reach(x > 0, id - 1);
            reach(x + 1 < Side, id + 1);
            reach(y + 1 < Side, id + Side);
        }
        if (parent[size_t(goal)] < 0) return false;
        path.clear();
        for (int32_t id = goal; id != start; id = parent[size_t(id)]) path.push_back(id);
        return true;
    }

    std::vector<uint8_t> isOpen;
    std::vector<int32_t> parent, queue, path;
};

// Compares the game's path finder with a plain breadth-first search, from corner to corner of several grids.
void ComparePaths(benchmark::State& state) {
    // These ids lie one tile in from each corner: 101 is (1, 1), 9898 is (98, 98), 198 is (98, 1)
    // and 9801 is (1, 98).
    constexpr std::pair<int32_t, int32_t> Ways[] = {{101, 9898}, {9898, 101}, {198, 9801}, {9801, 198}};
    // The fixed seed makes repeated runs search the same grids.
    Random::Generator().seed(1);
    std::vector<std::pair<VtPathfinder2D*, BreadthFirst>> grids;
    while (grids.size() < 5) {
        BreadthFirst plain{std::vector<uint8_t>(Side * Side, 1)};
        // Clears 2,000 of the 10,000 flags before the shuffle, so each grid has exactly a fifth of
        // its tiles blocked and only their places vary.
        std::fill_n(plain.isOpen.begin(), Side * Side / 5, 0);
        std::ranges::shuffle(plain.isOpen, Random::Generator());
        // Drops a grid unless all four ways can be walked without diagonal steps, since a search
        // that finds nothing would abort the measurement below. As each end is a goal in one
        // direction, this also proves that both ends are open.
        if (!std::ranges::all_of(Ways, [&](auto way) { return plain.Find(way.first, way.second); })) continue;
        VtFieldTileMgr& field = MakePlainField({Side, Side});
        for (size_t id = 0; id < plain.isOpen.size(); ++id)
            if (!plain.isOpen[id]) field.TileInfos[id].Status = eVtTileStatus::None;
        // Must follow the status changes above, so that the path finder works with the blocked
        // tiles.
        field.UpdatePathFinder();
        grids.emplace_back(&field.PathFinder(), std::move(plain));
    }
    // Turns a search function into one that runs it over all grids and ways and returns the mean
    // seconds for one search. With 5 grids and 4 ways, the time is divided by 20.
    const auto eachWay = [&](auto find) {
        return [&, find] {
            return Seconds([&] {
                       for (auto& [finder, plain] : grids)
                           for (const auto& [start, goal] : Ways)
                               if (!find(*finder, plain, start, goal)) std::abort();
                   }) /
                   double(grids.size() * std::size(Ways));
        };
    };
    for (auto _ : state) {
        for (const bool isDiagonal : {false, true}) {
            // Only the game's finder changes its mode. The breadth-first search takes straight
            // steps in both rounds.
            for (auto& [finder, plain] : grids) finder->MoveDiagonal = isDiagonal;
            Compare(isDiagonal ? "A path with diagonal steps" : "A path across 100 x 100 tiles, a fifth blocked",
                    "a breadth-first search", 3,
                    eachWay([](VtPathfinder2D& finder, BreadthFirst&, int32_t start, int32_t goal) {
                        // A new map for each search, so its construction is part of the measured
                        // time.
                        VtWaypointMap map;
                        return finder.FindPath(Walker, start, goal, map);
                    }),
                    eachWay([](VtPathfinder2D&, BreadthFirst& plain, int32_t start, int32_t goal) {
                        return plain.Find(start, goal);
                    }));
        }
    }
    // The grids hold pointers to the fields' path finders, so the reset waits until the last
    // search is done.
    Engine::Reset();
}
BENCHMARK(ComparePaths)->Iterations(1)->Unit(benchmark::kMillisecond);

// Makes a field with this many plots of 2 x 2 tiles, side by side.
VtFieldTileMgr& FieldOf(int32_t count) {
    VtFieldTileMgr& field = MakePlainField({Side, Side});
    for (int32_t i = 0; i < count; ++i) {
        VtFieldObject& plot = Node::Create("Plot").Add<VtFieldObject>();
        plot.ObjectKind = eVtFieldObjectKind::Produce_Static;
        plot.PlaceWidth = plot.PlaceHeight = 2;
        // Fills rows of 50 plots, which span all 100 tiles: plot 51 stands at (2, 2). A count of
        // 2,000 takes 40 rows, or 80 tiles in y, and more than 2,500 would run off the field.
        plot.SetMyCoord({i % 50 * 2, i / 50 * 2});
        // Comes after the size and the coordinates are set and before the plot is registered,
        // because the area depends on both.
        plot.CalculateAreaInfo();
        field.RegistFieldObject(plot, false);
    }
    return field;
}

void CompareCrowdedFields(benchmark::State& state) {
    VtFieldTileMgr &few = FieldOf(500), &many = FieldOf(2000);
    const auto rebuild = [](VtFieldTileMgr& field) {
        return [&] { return Seconds([&] { field.SettingPathFinder_Walkables(false); }); };
    };
    const auto checkAll = [](VtFieldTileMgr& field) {
        return [&] {
            return Seconds([&] {
                // Each plot is checked at the place where it already stands, so a refusal means
                // that the field is set up wrongly and the timing is worthless.
                for (const Ref<VtFieldObject>& plot : field.GetFieldObjects(true))
                    if (!field.CheckFieldObjectPosition(*plot, true)) std::abort();
            });
        };
    };
    for (auto _ : state) {
        // The larger field has four times the objects. Work that grows in proportion gives a ratio
        // near 4, while quadratic work would come closer to 16.
        Compare("Rebuilding the tile status with 2,000 objects", "that with 500", 5, rebuild(many), rebuild(few));
        Compare("Checking the places of 2,000 objects", "those of 500", 5, checkAll(many), checkAll(few));
    }
    Engine::Reset();
}
BENCHMARK(CompareCrowdedFields)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
