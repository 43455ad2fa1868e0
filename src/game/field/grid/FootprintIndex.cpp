/*
 * Lists each object in the blocks that its footprint touches, and remembers that range by id, so
 * that Put and Remove can clear the old lists even after the footprint has changed.
 */
#include "game/field/grid/FootprintIndex.h"

#include "game/field/objects/VtFieldObject.h"

FootprintIndex::Blocks FootprintIndex::BlocksOf(const VtFieldAreaInfo& footprint) {
    if (footprint.IsOversized()) return {};
    // The shift rounds down, so tile -1 is in block -1, not in block 0.
    const auto blockOf = [](TileCoord tile) { return TileCoord{tile.x >> BlockShift, tile.y >> BlockShift}; };
    const TileCoord first = blockOf(footprint.StartCoord), count = blockOf(footprint.EndCoord).Sub(first).Add({1, 1});
    // Tiles 3 to 8 lie in blocks 0 to 2, which makes a count of 3. Without the cap, a longer range
    // would wrap round and visit the same list twice.
    return {first, {std::min(count.x, BlocksPerSide), std::min(count.y, BlocksPerSide)}};
}

void FootprintIndex::Put(VtFieldObject& object) {
    const Blocks range = BlocksOf(object.AreaInfo);
    Blocks& last = listed[object.GetId()];
    // A move within the same blocks changes no list.
    if (last == range) return;
    Unlist(object, std::exchange(last, range));
    AnyBlock(range, [&](size_t block) {
        blocks[block].emplace_back(object);
        return false;
    });
}

void FootprintIndex::Remove(const VtFieldObject& object) {
    if (const auto entry = listed.extract(object.GetId())) Unlist(object, entry.mapped());
}

void FootprintIndex::Unlist(const VtFieldObject& object, const Blocks& range) {
    AnyBlock(range, [&](size_t block) {
        // Also drops references to objects that no longer exist.
        std::erase_if(blocks[block], [&](const Ref<VtFieldObject>& other) { return !other || other == &object; });
        return false;
    });
}
