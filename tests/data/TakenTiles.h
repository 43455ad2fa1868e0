// Checks that objects stand inside their zones, and not on each other.
#pragma once

#include <gtest/gtest.h>

#include <array>
#include <map>

#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_ZoneAreaInfo.h"
#include "generated/enums/Type_ItemFloorType.h"
#include "generated/enums/Type_ItemPlaceLocateType.h"

class TakenTiles {
public:
    void Put(int32_t itemId, int32_t zoneId, int32_t startX, int32_t startY, bool isFlip) {
        const Row<DBC_ItemData> item = DBC_ItemData::GetData(itemId, true);
        ASSERT_TRUE(item);
        const bool isOnWall = item->PlaceLocate == Type_ItemPlaceLocateType::WALLTYPE;
        const bool isCarpet = !isOnWall && item->FloorType == Type_ItemFloorType::CARPET;  // lies below the rest
        for (int32_t across = 0; across < item->PlaceWidth; ++across)
            for (int32_t along = 0; along < item->PlaceHeight; ++along) {
                int32_t x = isOnWall ? across + along : along, y = isOnWall ? along : across;
                if (isFlip) std::swap(x, y);
                x += startX, y += startY;
                SCOPED_TRACE(testing::Message() << itemId << " at " << x << ", " << y);
                bool isInside = false;
                for (const Row<DBC_ZoneAreaInfo> area : DBC_ZoneAreaInfo::GetAll(zoneId))
                    isInside |= area->IsWall == isOnWall && Holds(*area, x, y, isFlip);
                EXPECT_TRUE(isInside);
                const auto [other, isFree] = items.try_emplace({zoneId, x, y, isCarpet}, itemId);
                EXPECT_TRUE(isFree) << "on " << other->second;
            }
    }

private:
    // A wall is a slanted strip, which runs along y when it is the right one.
    static bool Holds(const DBC_ZoneAreaInfo& area, int32_t x, int32_t y, bool isRightWall) {
        if (x < area.StartX || x > area.EndX || y < area.StartY || y > area.EndY) return false;
        const int32_t side = isRightWall ? -1 : 1, along = side * (x - y);
        return !area.IsWall || (along >= side * (area.StartX - area.StartY) && along < side * (area.EndX - area.EndY));
    }

    std::map<std::array<int32_t, 4>, int32_t> items;
};
