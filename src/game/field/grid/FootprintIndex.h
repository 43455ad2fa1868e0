// Finds the placed objects near a footprint without testing all objects. The field is divided into blocks of 4 x 4
// tiles, and each block has a list of the objects that touch it.
#pragma once

#include <unordered_map>

#include "engine/scene/Object.h"
#include "game/field/grid/VtFieldAreaInfo.h"

class VtFieldObject;

class FootprintIndex {
public:
    // Adds an object to the list of each block that it touches. Call this again after the object's footprint has
    // changed.
    void Put(VtFieldObject& object);
    void Remove(const VtFieldObject& object);

    // Whether the test is true for any object near the footprint. The test may get the same object several times.
    template <class Test>
    bool AnyNear(const VtFieldAreaInfo& footprint, Test test) const {
        return AnyBlock(BlocksOf(footprint), [&](size_t block) {
            return std::ranges::any_of(blocks[block], [&](const auto& object) { return object && test(*object); });
        });
    }

private:
    static constexpr int32_t BlockShift = 2, BlocksPerSide = 32;
    struct Blocks {
        TileCoord first, count;
        bool operator==(const Blocks&) const = default;
    };

    static Blocks BlocksOf(const VtFieldAreaInfo& footprint);
    template <class Test>
    static bool AnyBlock(const Blocks& range, Test test) {
        const auto wrap = [](int32_t block) { return size_t(block & (BlocksPerSide - 1)); };
        for (int32_t y = 0; y < range.count.y; ++y)
            for (int32_t x = 0; x < range.count.x; ++x)
                if (test(wrap(range.first.x + x) + wrap(range.first.y + y) * BlocksPerSide)) return true;
        return false;
    }
    void Unlist(const VtFieldObject& object, const Blocks& range);

    // Each block's list of objects. Blocks that lie far apart may share a list.
    std::array<std::vector<Ref<VtFieldObject>>, BlocksPerSide * BlocksPerSide> blocks;
    std::unordered_map<int32_t, Blocks> listed;  // each object's blocks, by the object's id
};
