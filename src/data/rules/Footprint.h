// Calculates which tiles an item covers, and whether a tile belongs to a zone.
#pragma once

#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_ZoneAreaInfo.h"
#include "generated/enums/Type_ItemFloorType.h"
#include "generated/enums/Type_ItemPlaceLocateType.h"

struct Footprint {
    // Where a thing lies or hangs. Things block each other only if they are in the same layer. Flipped wall items are
    // on the right-hand wall.
    enum class Layer { Carpet, Floor, LeftWall, RightWall };
    struct Tile {
        auto operator<=>(const Tile&) const = default;
        int32_t x, y;
    };

    Footprint(const DBC_ItemData& item, Tile start, bool isFlip) {
        const bool isOnWall = item.PlaceLocate == Type_ItemPlaceLocateType::WALLTYPE;
        if (isOnWall)
            layer = isFlip ? Layer::RightWall : Layer::LeftWall;
        else if (item.FloorType == Type_ItemFloorType::CARPET)
            layer = Layer::Carpet;
        for (int32_t across = 0; across < item.PlaceWidth; ++across)
            for (int32_t along = 0; along < item.PlaceHeight; ++along) {
                Tile step = isOnWall ? Tile{across + along, along} : Tile{along, across};
                if (isFlip) std::swap(step.x, step.y);
                tiles.push_back({start.x + step.x, start.y + step.y});
            }
    }

    // Whether a tile belongs to the zone's floor. If the item hangs on a wall, checks the zone's walls instead.
    bool IsInZone(Tile tile, int32_t zoneId) const {
        const bool isOnWall = layer == Layer::LeftWall || layer == Layer::RightWall;
        // How far along the wall a tile is. Moving up by one tile adds 1 to both x and y.
        const auto along = [&](int32_t x, int32_t y) { return layer == Layer::RightWall ? y - x : x - y; };
        for (const Row<DBC_ZoneAreaInfo> area : DBC_ZoneAreaInfo::GetAll(zoneId)) {
            if (area->IsWall != isOnWall) continue;
            if (tile.x < area->StartX || tile.x > area->EndX || tile.y < area->StartY || tile.y > area->EndY) continue;
            const int32_t at = along(tile.x, tile.y);
            if (!isOnWall || (at >= along(area->StartX, area->StartY) && at < along(area->EndX, area->EndY)))
                return true;
        }
        return false;
    }

    Layer layer = Layer::Floor;
    std::vector<Tile> tiles;
};

// When all objects of a zone move to another zone, add this to their positions. Leave out objects that stand on other
// objects, because their positions are relative.
inline Footprint::Tile ShiftBetweenZones(int32_t fromZoneId, int32_t toZoneId) {
    const auto cornerOf = [](int32_t zoneId) {
        const Rows<DBC_ZoneAreaInfo> areas = DBC_ZoneAreaInfo::GetAll(zoneId);
        return areas.empty() ? Footprint::Tile{0, 0} : Footprint::Tile{areas[0]->StartX, areas[0]->StartY};
    };
    const Footprint::Tile from = cornerOf(fromZoneId), to = cornerOf(toZoneId);
    return {to.x - from.x, to.y - from.y};
}
