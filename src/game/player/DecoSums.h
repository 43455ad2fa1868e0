// Caches the home's decoration sums for one frame, because each cell of an item list needs them.
#pragma once

#include "game/player/SharedContext.h"

class CDUser;
struct DBC_ItemData;

class DecoSums : SharedContext<DecoSums> {
public:
    static const DecoSums& Get(const CDUser& player);
    static void Forget() { SharedContext::Get()->frame.reset(); }

    // The home's decoration points with one more copy of the item, and whether the home would then be too crowded.
    int32_t GetPointsWith(const DBC_ItemData& item) const;
    bool IsCrowdedWith(const DBC_ItemData& item) const;

private:
    std::optional<int64_t> frame;
    int32_t points = 0, filledTiles = 0, totalTiles = 0, relief = 0;
};
