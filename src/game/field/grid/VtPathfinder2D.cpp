/*
 * Finds walkable paths over a rectangular grid of field tiles and reduces them to turning points.
 * The grid must be created first, which leaves every tile blocked, and then filled with walkable
 * bits. A search runs A* over the tile ids, and straight-line tests then drop the tiles that a
 * walk needn't turn at. The result maps each turning point to the tiles crossed on the way to the
 * next one. Ids count the tiles row by row from the grid's start coordinate, and the map, the
 * walkable bits and the search slots all share them as indexes.
 */
#include "game/field/grid/VtPathfinder2D.h"

#include "game/field/model/CDField.h"
#include "game/field/model/CDZone.h"
#include "game/player/Me.h"
#include "generated/data/DBC_ZoneAreaInfo.h"

DESCRIBE(VtPathfinder2D, Component, FIELD(HeuristicAggression), FIELD(MoveDiagonal), FIELD(DrawWalkableGizmo),
         FIELD(DrawFindPathGizmo), FIELD(DrawCrossPathGizmo))

namespace {

constexpr uint8_t CharBit = uint8_t(eVtWalkableKind::CharObject), ObjectBit = uint8_t(eVtWalkableKind::FieldObject),
                  LargeObjectBit = uint8_t(eVtWalkableKind::FieldObject2);

// Characters may cross these zones of the guild hall even while the zones are closed.
constexpr int32_t GuildHallPassages[] = {26, 28};

// The tiles on a Bresenham line between two tiles. The line always runs towards higher coordinates on its longer axis.
// A walk and the walk back thus cross the same tiles. The tile at the line's higher end is left out.
class Line {
public:
    // Sets up the walk from the end with the lower coordinate on the longer axis, so a backward
    // line starts at `end` and its sideways direction is negated. From (0, 0) to (3, 1), length is
    // 3, rise is 1, and each step adds 1 to the id. For a steep line, each step adds the width
    // instead. If rise is 0, the error stays negative and the value of side has no effect.
    Line(const VtNode& start, const VtNode& end, int32_t width) {
        const int32_t dx = end.x - start.x, dy = end.y - start.y;
        const bool isSteep = std::abs(dy) > std::abs(dx);
        const int32_t along = isSteep ? dy : dx, across = isSteep ? dx : dy;
        isBackward = along < 0;
        firstID = isBackward ? end.ID : start.ID;
        length = std::abs(along);
        rise = std::abs(across);
        alongStride = isSteep ? width : 1;
        acrossStride = isSteep ? 1 : width;
        side = (isBackward ? -across : across) > 0 ? 1 : -1;
    }

    // Tests the tiles on the line one after another, until one fails.
    template <class Test>
    bool AllTiles(Test test) const {
        // Each tile is split into 4 cells in both directions, which also finds the tiles that the
        // line only clips. From (0, 0) to (3, 1), the sideways cells are 0 1 1 1, then 2 2 2 3,
        // then 3 3 4 4. Shifted right by 2, they give the tiles (0, 0), (1, 0), (2, 0) and (2, 1).
        constexpr int32_t cells = VtPathfinder2D::BresenhamDivCount;  // how many cells wide a tile is
        static_assert(cells == 4, "the shift below divides by 4, rounding down");
        int32_t error = 2 * rise - length, offset = 0;
        for (int32_t step = 0, id = firstID; step < length; ++step, id += alongStride) {
            int32_t offsets[cells];
            for (int32_t& cell : offsets) {
                // This is a branch without a jump: the mask lets the sideways move and the error
                // correction through, or turns both into 0.
                const int32_t turns = ~(error >> 31);  // all bits are set when the error is not negative
                cell = offset += side & turns;
                error += 2 * rise - (2 * length & turns);
            }
            // The cells of one step lie in one tile or in two neighbouring tiles, so it is enough to test the tiles of
            // the first and the last cell.
            if (!test(id + (offsets[0] >> 2) * acrossStride, id + (offsets[cells - 1] >> 2) * acrossStride))
                return false;
        }
        return true;
    }

    // Appends each tile of the line to a list once, in the order from the start to the end. The start is left out.
    void List(int32_t startID, std::vector<int32_t>& ids) const {
        const size_t first = ids.size();
        AllTiles([&](int32_t a, int32_t b) {
            if (a != startID) ids.push_back(a);
            if (b != startID && b != a) ids.push_back(b);
            return true;
        });
        // A backward line was walked from its end, so its tiles are turned round. Entries that
        // were in the list before the call keep their place.
        if (isBackward) std::reverse(ids.begin() + ptrdiff_t(first), ids.end());
    }

private:
    bool isBackward;
    int32_t firstID, length, rise, alongStride, acrossStride, side;
};

}  // namespace

// Runs A* searches, and reuses their memory. Don't replace the binary heap: with another priority queue, a search could
// choose a different path of the same length.
class VtPathfinder2D::Search {
public:
    explicit Search(size_t size) : slots(size) {}

    // Finds a path, and writes its node ids from the start to the end. False if there is no path.
    bool Run(const VtPathfinder2D& grid, eVtWalkableKind kind, int32_t startID, int32_t endID,
             std::vector<int32_t>& path) {
        // A slot counts as unvisited unless its stamp equals the current one, so a new search
        // needs no clearing. When the counter wraps to 0, old stamps could match again. All slots
        // are then reset, and counting restarts at 1.
        if (++stamp == 0) {
            std::ranges::fill(slots, Slot{});
            stamp = 1;
        }
        sortedOpenList.clear();
        // The start keeps the parent -1, which ends the walk back along the parents below.
        slots[size_t(startID)] = {.stamp = stamp};
        BHInsertNode({startID, 0});
        const ArrayCoord end = grid.MakeArrayCoordByID(endID);
        while (!sortedOpenList.empty()) {
            const int32_t id = BHGetLowest();
            // The search ends when the end node is taken off the heap, not when it is first
            // reached, because a cheaper way to it may still turn up while it is open.
            if (id == endID) {
                for (int32_t at = id; at >= 0; at = slots[size_t(at)].parent) path.push_back(at);
                // This reverses the whole vector, so the caller must pass an empty one.
                std::ranges::reverse(path);
                return true;
            }
            NeighbourCheck(grid, kind, id, end);
        }
        return false;
    }

private:
    static constexpr int32_t Closed = -1;
    struct Slot {
        uint32_t stamp = 0;  // the number of the last search that reached the node
        int32_t G = 0, parent = -1;
        int32_t sortedIndex = Closed;  // the node's place in the heap while the node is open
    };
    struct VtNodeSearch {
        int32_t ID, F;
    };

    // Tries the neighbours row by row in a fixed order. The order decides which of several equally
    // cheap paths is found, so changing it can change the routes. A diagonal step needs only its
    // target tile to be open, not the two tiles beside it.
    void NeighbourCheck(const VtPathfinder2D& grid, eVtWalkableKind kind, int32_t currentID, ArrayCoord end) {
        const ArrayCoord at = grid.MakeArrayCoordByID(currentID);
        const int32_t cost = slots[size_t(currentID)].G;
        const auto reach = [&](int32_t dx, int32_t dy) __attribute__((always_inline)) {
            const int32_t x = at.x + dx, y = at.y + dy, id = grid.MakeIDByArrayCoord(x, y);
            // The grid test must come before the id is used. On a grid 10 tiles wide, (-1, 3)
            // would give id 29, which belongs to tile (9, 2).
            if (!grid.IsOnGrid(x, y) || !grid.IsOpen(kind, id)) return;
            Slot& slot = slots[size_t(id)];
            const int32_t G = cost + GetMovementCost(0, 0, dx, dy);
            if (slot.stamp != stamp) {
                // The slot is filled before the insertion, because the insertion writes the heap
                // index into it. The other order would set the index back to Closed.
                slot = {stamp, G, currentID};
                BHInsertNode({id, G + grid.GetHeuristics({x, y}, end)});
            } else if (slot.sortedIndex != Closed && G < slot.G) {
                slot.parent = currentID;
                BHSortNode(size_t(slot.sortedIndex), {id, (slot.G = G) + grid.GetHeuristics({x, y}, end)});
            }
        };
        const bool corners = grid.MoveDiagonal;
        if (corners) reach(-1, -1);
        reach(0, -1);
        if (corners) reach(1, -1);
        reach(-1, 0);
        reach(1, 0);
        if (corners) reach(-1, 1);
        reach(0, 1);
        if (corners) reach(1, 1);
    }

    // Every move in the heap must go through here, or a node's sortedIndex no longer points at its
    // entry.
    void Place(size_t index, VtNodeSearch entry) {
        sortedOpenList[index] = entry;
        slots[size_t(entry.ID)].sortedIndex = int32_t(index);
    }

    void BHInsertNode(VtNodeSearch entry) {
        sortedOpenList.push_back(entry);
        BHSortNode(sortedOpenList.size() - 1, entry);
    }

    // Puts an entry at an index of the heap, and moves it up while it is cheaper than its parent.
    void BHSortNode(size_t index, VtNodeSearch entry) {
        // Parents slide down until the entry fits. With 10, 20 and 30 in the heap, a new 15 at
        // index 3 moves the 20 down from index 1 and lands there. An entry with the same F as its
        // parent stays below it.
        for (; index > 0 && entry.F < sortedOpenList[(index - 1) / 2].F; index = (index - 1) / 2)
            Place(index, sortedOpenList[(index - 1) / 2]);
        Place(index, entry);
    }

    // Takes the cheapest node off the heap, and marks the node as closed.
    int32_t BHGetLowest() {
        // The heap must not be empty.
        const int32_t lowest = sortedOpenList.front().ID;
        const VtNodeSearch last = sortedOpenList.back();
        const size_t count = sortedOpenList.size() - 1;
        size_t index = 0;
        for (size_t child = 1; child < count; child = 2 * index + 1) {
            // Picks the cheaper child, or the left one if both cost the same. Both operands of &
            // are evaluated, but child + 1 is at most count, and that index still holds the last
            // entry.
            child += size_t(child + 1 < count) & size_t(sortedOpenList[child + 1].F < sortedOpenList[child].F);
            if (sortedOpenList[child].F >= last.F) break;
            Place(index, sortedOpenList[child]);
            index = child;
        }
        Place(index, last);
        sortedOpenList.pop_back();
        // This must follow the Place calls. If the heap held a single node, that node was just
        // placed again and got index 0.
        slots[size_t(lowest)].sortedIndex = Closed;
        return lowest;
    }

    std::vector<Slot> slots;  // the nodes' states, by node id
    std::vector<VtNodeSearch> sortedOpenList;
    uint32_t stamp = 0;
};

VtPathfinder2D::VtPathfinder2D() = default;
VtPathfinder2D::~VtPathfinder2D() = default;

// The end coordinate is exclusive: from (-5, -5) to (5, 5), the grid has 10 by 10 tiles and needs
// 100 infos, row by row. An empty size or a wrong count leaves the old grid as it was.
void VtPathfinder2D::Create2DMap(TileCoord startCoord, TileCoord endCoord, std::span<const VtFieldTileInfo> infoArray) {
    const TileCoord size = endCoord.Sub(startCoord);
    if (size.x <= 0 || size.y <= 0 || infoArray.size() != size_t(size.x) * size_t(size.y)) return;
    StartCoord = startCoord;
    CreateWidth = size.x;
    CreateHeight = size.y;
    Map.clear();
    for (int32_t id = 0; const VtFieldTileInfo& tile : infoArray) {
        Map.push_back({id % size.x, id / size.x, tile.position(), id});
        ++id;
    }
    // No tile is walkable until SettingWalkables has run.
    walkable.assign(Map.size(), 0);
    search = std::make_unique<Search>(Map.size());
    ForgetLastSearch();
}

void VtPathfinder2D::SettingWalkables(std::span<const VtFieldTileInfo> infoArray) {
    if (infoArray.empty() || infoArray.size() != Map.size()) return;
    for (size_t id = 0; id < Map.size(); ++id) {
        const VtFieldTileInfo& tile = infoArray[id];
        // The assignment also clears the bits of the previous call, so the guild hall zones and
        // the large object bits must be added afterwards.
        walkable[id] = (tile.IsWalkableChar() ? CharBit : 0) | (tile.IsWalkableFieldObj() ? ObjectBit : 0);
        Map[id].position = tile.position();
    }
    OpenGuildHallZones();
    // A tile gets the large object bit if it and its neighbours at x + 1, at y + 1 and at both
    // form a free 2 by 2 block. The last row and column have no such block and never get the bit.
    for (int32_t y = 0; y + 1 < CreateHeight; ++y) {
        uint8_t* row = &walkable[size_t(y * CreateWidth)];
        const uint8_t* next = row + CreateWidth;
        for (int32_t x = 0; x + 1 < CreateWidth; ++x)
            if (row[x] & row[x + 1] & next[x] & next[x + 1] & ObjectBit) row[x] |= LargeObjectBit;
    }
}

void VtPathfinder2D::OpenGuildHallZones() {
    const std::shared_ptr<CDField> field = MyField();
    if (!field || field->FieldType() != Type_FieldType::Association) return;
    for (const int32_t zoneId : GuildHallPassages) {
        const std::shared_ptr<CDZone> zone = field->GetZone(zoneId);
        if (!zone || zone->ZoneState != eVtZoneState::Closed) continue;
        for (const Row<DBC_ZoneAreaInfo>& area : DBC_ZoneAreaInfo::GetAll(zoneId)) {
            if (area->IsWall) continue;
            // Areas use tile coordinates and include their end tile. With a grid that starts at
            // (-5, -5), a StartX of -8 becomes -3, and the loops below clamp it to 0.
            const ArrayCoord from({area->StartX, area->StartY}, StartCoord), to({area->EndX, area->EndY}, StartCoord);
            for (int32_t y = std::max(from.y, 0); y <= std::min(to.y, CreateHeight - 1); ++y)
                for (int32_t x = std::max(from.x, 0); x <= std::min(to.x, CreateWidth - 1); ++x)
                    walkable[size_t(MakeIDByArrayCoord(x, y))] |= CharBit;
        }
    }
}

void VtPathfinder2D::ForgetLastSearch() {
    DebugFirstPathIDs.clear();
    DebugFinalPathIDs.clear();
    DebugCrossPathIDs.clear();
}

// A coordinate off the grid becomes the id -1, for which GetNode returns null, so the search
// fails. MakeIDByTileCoord wouldn't do here, because it returns 0 for negative cells.
bool VtPathfinder2D::FindPath(eVtWalkableKind kind, TileCoord startCoord, TileCoord endCoord,
                              VtWaypointMap& resultPaths) {
    const auto idOf = [&](TileCoord tile) {
        const ArrayCoord cell(tile, StartCoord);
        return IsOnGrid(cell.x, cell.y) ? MakeIDByArrayCoord(cell.x, cell.y) : -1;
    };
    return FindPath(kind, idOf(startCoord), idOf(endCoord), resultPaths);
}

// On failure, the result is left empty. The end tile must be open, but the start needn't be, so a
// character on a blocked tile can still walk off it. If both ids are equal, the path is that one
// tile, and no walkable test is made.
bool VtPathfinder2D::FindPath(eVtWalkableKind kind, int32_t startID, int32_t endID, VtWaypointMap& resultPaths) {
    ForgetLastSearch();
    resultPaths = VtWaypointMap::Empty();
    if (!GetNode(startID) || !GetNode(endID)) return false;
    if (startID == endID) {
        DebugFirstPathIDs = DebugFinalPathIDs = {startID};
        return resultPaths.Add(startID, List<int32_t>::Empty());
    }
    if (!IsOpen(kind, endID) || !search->Run(*this, kind, startID, endID, DebugFirstPathIDs)) return false;
    ThinPath(kind, DebugFirstPathIDs, resultPaths);
    return true;
}

// Reduces a path to its turning points. The next turning point is always the farthest tile of the path that can be
// reached in a straight line.
void VtPathfinder2D::ThinPath(eVtWalkableKind kind, std::span<const int32_t> path, VtWaypointMap& resultPaths) {
    for (size_t from = 0; from < path.size();) {
        const int32_t key = path[from];
        // From a blocked key no line is tried, so the next tile of the path becomes a turning
        // point of its own.
        size_t to = IsOpen(kind, key) ? path.size() - 1 : from;
        while (to > from && !IsLineOpen(kind, Map[size_t(key)], Map[size_t(path[to])])) --to;

        List<int32_t> crossed;
        if (to > from) {
            const size_t first = DebugCrossPathIDs.size();
            // The list of crossed tiles begins with the key. From (0, 0) to (3, 0), it holds x =
            // 0, 1, 2. On the way back, it holds 3, 2, 1, 0, because the line leaves out only its
            // higher end.
            DebugCrossPathIDs.push_back(key);
            Line(Map[size_t(key)], Map[size_t(path[to])], CreateWidth).List(key, DebugCrossPathIDs);
            crossed = {DebugCrossPathIDs.begin() + ptrdiff_t(first), DebugCrossPathIDs.end()};
        }
        resultPaths.Add(key, std::move(crossed));
        DebugFinalPathIDs.push_back(key);
        // Moves on by at least one tile, even if no line was open. A diagonal step from (0, 0) to
        // (1, 1) also tests (0, 1), so it fails as a line if that tile is blocked. The last tile
        // is added with an empty list, and the loop ends.
        from = std::max(to, from + 1);
    }
}

bool VtPathfinder2D::IsLineOpen(eVtWalkableKind kind, const VtNode& start, const VtNode& end) const {
    return Line(start, end, CreateWidth).AllTiles([&](int32_t a, int32_t b) {
        // A tile passes only if it has all the bits of `kind`, and both tiles of a step must pass.
        return (int32_t(kind) & ~(walkable[size_t(a)] & walkable[size_t(b)])) == 0;
    });
}

bool VtPathfinder2D::IsBresenhamLine_WalkableCheck(eVtWalkableKind kind, int32_t startID, int32_t endID,
                                                   std::vector<int32_t>& lineIDs) const {
    lineIDs.clear();
    const VtNode *start = GetNode(startID), *end = GetNode(endID);
    // The start is tested by itself, because a backward line leaves it out. On failure, lineIDs
    // stays empty.
    if (!start || !end || !IsOpen(kind, startID) || !IsLineOpen(kind, *start, *end)) return false;
    lineIDs.push_back(startID);
    Line(*start, *end, CreateWidth).List(startID, lineIDs);
    return true;
}

std::optional<TileCoord> VtPathfinder2D::GetWalkableFirstByBresenhamLine(eVtWalkableKind kind, TileCoord startCoord,
                                                                         TileCoord endCoord, bool ignoreStart) const {
    // Both tiles must be on the grid, so the node pointers below can't be null.
    if (!IsWalkable(eVtWalkableKind::None, startCoord) || !IsWalkable(eVtWalkableKind::None, endCoord))
        return std::nullopt;
    const VtNode &start = *GetNode(MakeIDByTileCoord(startCoord)), &end = *GetNode(MakeIDByTileCoord(endCoord));
    std::vector<int32_t> ids;
    if (!ignoreStart) ids.push_back(start.ID);
    Line(start, end, CreateWidth).List(ignoreStart ? -1 : start.ID, ids);

    std::optional<TileCoord> first;
    // Walks back from the far end of the line while the tiles are open. If the tiles are open,
    // blocked, open, open, the result is the third one. If the last tile is blocked, there is no
    // result.
    for (; !ids.empty() && IsOpen(kind, ids.back()); ids.pop_back()) first = MakeTileCoordByID(ids.back());
    return first;
}

// Checks only that the ids exist and that no segment is too long, not that the tiles are walkable.
// A line crosses at most length + rise tiles, so width + height is enough room for it and its key.
bool VtPathfinder2D::IsValidPath(const VtWaypointMap& paths) const {
    const auto isNode = [&](int32_t id) { return GetNode(id) != nullptr; };
    const size_t longestSegment = size_t(CreateWidth + CreateHeight);
    return !paths.empty() && std::ranges::all_of(paths, [&](const auto& entry) {
        const auto& [key, crossed] = entry;
        return isNode(key) && crossed.size() <= longestSegment && std::ranges::all_of(crossed, isNode);
    });
}

bool VtPathfinder2D::IsWalkable(eVtWalkableKind kind, TileCoord tileCoord) const {
    const ArrayCoord cell(tileCoord, StartCoord);
    return IsWalkable(kind, cell.x, cell.y);
}

bool VtPathfinder2D::IsWalkable(eVtWalkableKind kind, int32_t x, int32_t y) const {
    return IsOnGrid(x, y) && IsOpen(kind, MakeIDByArrayCoord(x, y));
}

// The cast turns a negative id into a huge number, so one comparison rejects ids on both sides of
// the range.
const VtNode* VtPathfinder2D::GetNode(int32_t id) const { return size_t(id) < Map.size() ? &Map[size_t(id)] : nullptr; }

// Looks at the eight neighbours of each listed tile and leaves out the listed tiles themselves. A
// neighbour of two listed tiles is returned twice: for (0, 0) and (1, 0), that happens to (0, 1).
std::vector<TileCoord> VtPathfinder2D::GetSurroundTileCoords(eVtWalkableKind kind, std::span<const TileCoord> tileList,
                                                             bool onlyWalkable) const {
    std::vector<TileCoord> around;
    for (const TileCoord tile : tileList)
        for (int32_t dy = -1; dy <= 1; ++dy)
            for (int32_t dx = -1; dx <= 1; ++dx)
                if (const TileCoord next = tile.Add({dx, dy});
                    IsWalkable(onlyWalkable ? kind : eVtWalkableKind::None, next) &&
                    std::ranges::find(tileList, next) == tileList.end())
                    around.push_back(next);
    return around;
}

std::vector<VtNode> VtPathfinder2D::EndNodeNeighbourCheck(eVtWalkableKind kind, int32_t x, int32_t z, int32_t r) const {
    std::vector<VtNode> ring;
    std::ranges::copy_if(Map, std::back_inserter(ring), [&](const VtNode& node) {
        // The larger of the two distances must equal r, which gives the border of a square: 8
        // tiles at most for r = 1, and the tile itself for r = 0. The parameter z is compared with
        // the node's y.
        return std::max(std::abs(node.x - x), std::abs(node.y - z)) == r && IsOpen(kind, node.ID);
    });
    return ring;
}

// Returns 0 for negative cells, which is also the id of the first tile, and doesn't check the
// upper bounds. Callers must test the coordinate against the grid first.
int32_t VtPathfinder2D::MakeIDByTileCoord(TileCoord coord) const {
    const ArrayCoord cell(coord, StartCoord);
    return cell.x < 0 || cell.y < 0 ? 0 : MakeIDByArrayCoord(cell.x, cell.y);
}

ArrayCoord VtPathfinder2D::MakeArrayCoordByID(int32_t id) const {
    // Before the grid is created, the width can be 0, and the division would fail. With a width of
    // 10, id 23 becomes (3, 2).
    return CreateWidth < 1 ? ArrayCoord::zero : ArrayCoord(id % CreateWidth, id / CreateWidth);
}

TileCoord VtPathfinder2D::MakeTileCoordByID(int32_t id) const {
    const ArrayCoord cell = MakeArrayCoordByID(id);
    return StartCoord.Add({cell.x, cell.y});
}

int32_t VtPathfinder2D::GetHeuristics(ArrayCoord a, ArrayCoord b) const {
    // A higher HeuristicAggression pulls the search harder towards the end, so it can miss the
    // cheapest path. With 2, the estimate from (1, 2) to (4, 6) is 30 * 7 = 210. With 0 or less,
    // it is 70.
    return (10 * std::max(0, HeuristicAggression) + 10) * (std::abs(a.x - b.x) + std::abs(a.y - b.y));
}

int32_t VtPathfinder2D::SqrMagnitude(int32_t startID, int32_t endID) const {
    return MakeArrayCoordByID(startID).SqrMagnitude(MakeArrayCoordByID(endID));
}

int32_t VtPathfinder2D::SqrMagnitude(std::span<const int32_t> nodeIDs) const {
    int32_t sum = 0;
    // Adds up the values of neighbouring pairs, so a list with fewer than two ids gives 0.
    for (size_t i = 1; i < nodeIDs.size(); ++i) sum += SqrMagnitude(nodeIDs[i - 1], nodeIDs[i]);
    return sum;
}
