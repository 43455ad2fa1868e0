#include "standin/game/people/CrowdPaths.h"

#include <deque>

#include "engine/base/JsonMapper.h"

namespace {

constexpr int32_t gridWidth = 40;    // the width of the square and of the guild hall, in tiles
constexpr double halfTile = 0.5162;  // half of a tile's width in the world; a tile is half as high as wide
constexpr double walkingSpeed = 5;   // of avatars, in world units a second

// Straight ways from spot to spot, each walked in both directions.
using Way = std::vector<std::pair<int32_t, int32_t>>;

// Players arrive at the first spot of the first way.
const std::vector<Way> squareWays{
    {{20, 7}, {20, 9}, {20, 15}, {13, 15}, {13, 26}, {19, 25}},
    {{20, 9}, {13, 9}, {16, 20}, {13, 15}},
    {{20, 9}, {7, 9}, {6, 20}, {8, 32}, {13, 33}, {27, 33}, {33, 32}, {31, 26}, {32, 20}, {32, 9}, {27, 9}, {20, 9}},
    {{6, 20}, {12, 20}, {16, 20}},
    {{6, 20}, {10, 27}, {13, 26}, {13, 33}},
    {{31, 26}, {24, 26}, {24, 21}, {24, 19}},
    {{24, 26}, {26, 23}},
    {{27, 9}, {26, 14}, {26, 17}},
    {{32, 20}, {28, 20}}};
// Most of these ways avoid the guild hall's rooms, since furniture may stand there.
const std::vector<Way> hallWays{
    {{17, 8}, {12, 8}, {10, 9}, {10, 14}, {10, 20}}, {{17, 8}, {25, 8}, {25, 14}, {25, 20}}, {{17, 8}, {17, 11}}};

using Seat = std::pair<const char*, std::pair<int32_t, int32_t>>;  // the seat's number, and the tile in front
const std::vector<Seat> squareSeats{{"1", {24, 19}}, {"2", {24, 19}}, {"3", {24, 21}}, {"4", {24, 21}},
                                    {"5", {26, 17}}, {"6", {26, 17}}, {"7", {26, 23}}, {"8", {26, 23}}};
const std::vector<Seat> hallSeats{{"1", {10, 9}}, {"2", {10, 9}}};

std::vector<WalkingSpot> Connect(const std::vector<Way>& ways) {
    std::vector<WalkingSpot> spots;
    const auto find = [&](std::pair<int32_t, int32_t> tile) {
        for (size_t i = 0; i < spots.size(); ++i)
            if (spots[i].x == tile.first && spots[i].y == tile.second) return i;
        spots.push_back({tile.first, tile.second, {}});
        return spots.size() - 1;
    };
    for (const Way& way : ways) {
        for (size_t i = 0; i + 1 < way.size(); ++i) {
            const size_t a = find(way[i]), b = find(way[i + 1]);
            spots[a].next.push_back(b);
            spots[b].next.push_back(a);
        }
    }
    return spots;
}

glm::dvec2 WorldOf(const WalkingSpot& spot) { return glm::dvec2(spot.x - spot.y, (spot.x + spot.y) / 2.0) * halfTile; }

// Returns the route with the fewest spots, including `from` and `to`.
std::vector<size_t> FindSpots(const std::vector<WalkingSpot>& spots, size_t from, size_t to) {
    std::vector<size_t> onward(spots.size(), spots.size());  // for each spot, the next spot towards `to`
    std::deque<size_t> open{to};
    onward[to] = to;
    while (!open.empty() && onward[from] == spots.size()) {
        for (const size_t next : spots[open.front()].next) {
            if (onward[next] != spots.size()) continue;
            onward[next] = open.front();
            open.push_back(next);
        }
        open.pop_front();
    }
    std::vector<size_t> way{from};
    while (way.back() != to && onward[way.back()] != spots.size()) way.push_back(onward[way.back()]);
    return way;
}

// The tiles that a straight way crosses, except the first tile.
Value ListTiles(const WalkingSpot& from, const WalkingSpot& to) {
    Value tiles = Value::EmptyList();
    const int32_t steps = std::max(std::abs(to.x - from.x), std::abs(to.y - from.y));
    for (int32_t i = 1; i <= steps; ++i)
        tiles.Add(int32_t(std::lround(from.x + double(to.x - from.x) * i / steps)) +
                  int32_t(std::lround(from.y + double(to.y - from.y) * i / steps)) * gridWidth);
    return tiles;
}

}  // namespace

const std::vector<WalkingSpot>& SpotsOf(const Channels::Channel& channel) {
    static const std::vector<WalkingSpot> square = Connect(squareWays), hall = Connect(hallWays);
    return channel.id > Channels::lastSquare ? hall : square;
}

const std::vector<Bench>& BenchesOf(const Channels::Channel& channel) {
    const auto connect = [](const std::vector<Seat>& seats, const std::vector<WalkingSpot>& spots) {
        std::vector<Bench> benches;
        for (const auto& [seat, tile] : seats)
            for (size_t i = 0; i < spots.size(); ++i)
                if (spots[i].x == tile.first && spots[i].y == tile.second) benches.push_back({seat, i});
        return benches;
    };
    static const std::vector<Bench> square = connect(squareSeats, SpotsOf({})),
                                    hall = connect(hallSeats, SpotsOf({.id = Channels::lastSquare + 1}));
    return channel.id > Channels::lastSquare ? hall : square;
}

Walking FindWalk(const Channels::Channel& channel, size_t from, size_t to, Date start, bool withPet) {
    const std::vector<WalkingSpot>& spots = SpotsOf(channel);
    const std::vector<size_t> way = FindSpots(spots, from, to);
    double length = 0;
    Value paths = Value::EmptyMap(), petPaths;
    const auto idOf = [](const WalkingSpot& spot) { return std::to_string(spot.x + spot.y * gridWidth); };
    for (size_t i = 0; i + 1 < way.size(); ++i) {
        const WalkingSpot &spot = spots[way[i]], &next = spots[way[i + 1]];
        const Value tiles = ListTiles(spot, next);
        paths[idOf(spot)] = tiles;
        length += glm::length(WorldOf(next) - WorldOf(spot));
        if (i + 2 == way.size()) {  // the pet stops one tile behind its owner
            petPaths = paths;
            petPaths[std::to_string(tiles.At(int64_t(tiles.size()) - 2).ToInt())] = Value();
        }
    }
    const WalkingSpot& goal = spots[way.back()];
    paths[idOf(goal)] = Value();
    Value walk;
    walk["StartDateTime"] = start.ToString();
    walk["targetPostion"]["x"] = WorldOf(goal).x;
    walk["targetPostion"]["y"] = WorldOf(goal).y;
    walk["MovePaths"] = paths;
    if (withPet) walk["MovePetPaths"] = petPaths;
    return {{goal.x, goal.y, JsonMapper::ToJson(walk)},
            std::chrono::milliseconds(int64_t(length / walkingSpeed * 1000))};
}
