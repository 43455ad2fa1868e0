// Checks that objects stand inside their zones, and not on each other.
#pragma once

#include <gtest/gtest.h>

#include <array>
#include <map>

#include "data/rules/Footprint.h"

// Use one object for all items that are to be compared, since Put() only knows the tiles of its
// own earlier calls.
class TakenTiles {
public:
    void Put(int32_t itemId, int32_t zoneId, int32_t startX, int32_t startY, bool isFlip) {
        const Row<DBC_ItemData> item = DBC_ItemData::GetData(itemId, true);
        // A failure leaves Put() but not the calling test.
        ASSERT_TRUE(item);
        const Footprint footprint(*item, {startX, startY}, isFlip);
        for (const Footprint::Tile tile : footprint.tiles) {
            SCOPED_TRACE(testing::Message() << itemId << " at " << tile.x << ", " << tile.y);
            EXPECT_TRUE(footprint.IsInZone(tile, zoneId));
            const auto [other, isFree] = items.try_emplace({zoneId, tile.x, tile.y, int32_t(footprint.layer)}, itemId);
            EXPECT_TRUE(isFree) << "on " << other->second;
        }
    }

private:
    // The key is zone, x, y and layer, so items on different layers may share a tile. The first
    // item keeps it.
    std::map<std::array<int32_t, 4>, int32_t> items;
};
