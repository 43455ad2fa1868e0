/*
 * Finds places for rectangles on one sheet without overlap, trying candidate sheets from the
 * smallest area up. Each attempt starts with one free rectangle as large as the sheet and places
 * the sizes one by one, the tallest first. Every placement cuts the free rectangles that it
 * touches into smaller ones. The first attempt that places everything is cropped and returned; if
 * none does, the result is empty. Places keep the order of the input, whatever order they were
 * packed in.
 */
#include "Packing.h"

#include <algorithm>
#include <functional>
#include <numeric>

namespace {

constexpr int LARGEST_SIDE = 4096, SIDE_STEP = 32;

// Rounds up to a multiple of the step: 33 gives 64, while 64 stays 64.
int RoundUp(int side) { return (side + SIDE_STEP - 1) / SIDE_STEP * SIDE_STEP; }

bool Contains(const Area& outer, const Area& inner) {
    return inner.x >= outer.x && inner.y >= outer.y && inner.x + inner.width <= outer.x + outer.width &&
           inner.y + inner.height <= outer.y + outer.height;
}

// The free space of a sheet, as a list of rectangles that may overlap. The function Take places an area in the
// rectangle that fits it most tightly.
class FreeSpace {
public:
    FreeSpace(int width, int height) : free{{0, 0, width, height}} {}

    std::optional<Area> Take(const Area& size) {
        const Area* best = nullptr;
        std::pair<int, int> bestRest;
        for (const Area& space : free) {
            int restX = space.width - size.width, restY = space.height - size.height;
            // Pairs compare the smaller leftover first, then the larger. An area of 30x20 leaves
            // (2, 30) in a space of 32x50 and (10, 10) in one of 40x30, so it goes into the first.
            // On a tie the earlier space wins.
            std::pair rest{std::min(restX, restY), std::max(restX, restY)};
            if (restX >= 0 && restY >= 0 && (!best || rest < bestRest)) {
                best = &space;
                bestRest = rest;
            }
        }
        if (!best) return std::nullopt;
        // Copies the position before Cut changes the list, because `best` points into it.
        Area taken{best->x, best->y, size.width, size.height};
        Cut(taken);
        return taken;
    }

private:
    void Cut(const Area& taken) {
        std::vector<Area> pieces;
        const int right = taken.x + taken.width, bottom = taken.y + taken.height;
        // Each piece spans the full height or width of the old space, so pieces can overlap.
        // Taking 40x30 from the corner of 100x100 leaves 60x100 on the right and 100x70 below.
        // Spaces that only share an edge with the taken area stay whole.
        std::erase_if(free, [&](const Area& space) {
            const int spaceRight = space.x + space.width, spaceBottom = space.y + space.height;
            if (taken.x >= spaceRight || right <= space.x || taken.y >= spaceBottom || bottom <= space.y) return false;
            if (taken.x > space.x) pieces.push_back({space.x, space.y, taken.x - space.x, space.height});
            if (right < spaceRight) pieces.push_back({right, space.y, spaceRight - right, space.height});
            if (taken.y > space.y) pieces.push_back({space.x, space.y, space.width, taken.y - space.y});
            if (bottom < spaceBottom) pieces.push_back({space.x, bottom, space.width, spaceBottom - bottom});
            return true;
        });
        // Keeps only pieces that lie in no other free rectangle. Of two equal pieces, keeps the later one.
        for (auto piece = pieces.begin(); piece != pieces.end(); ++piece) {
            const auto covers = [&](const Area& other) { return Contains(other, *piece); };
            if (std::none_of(free.begin(), free.end(), covers) && std::none_of(piece + 1, pieces.end(), covers))
                free.push_back(*piece);
        }
    }

    std::vector<Area> free;
};

bool TryPack(const std::vector<Area>& sizes, const std::vector<size_t>& order, PackedSheet& sheet) {
    FreeSpace space(sheet.width, sheet.height);
    // Sized up front because places are filled in packing order but stored by input index.
    sheet.places.assign(sizes.size(), {});
    for (size_t index : order) {
        auto place = space.Take(sizes[index]);
        if (!place) return false;
        sheet.places[index] = *place;
    }
    return true;
}

PackedSheet Cropped(PackedSheet sheet) {
    // Starts at one step, so a sheet without places still gets a size of 32x32.
    sheet.width = sheet.height = SIDE_STEP;
    for (const Area& place : sheet.places) {
        sheet.width = std::max(sheet.width, RoundUp(place.x + place.width));
        sheet.height = std::max(sheet.height, RoundUp(place.y + place.height));
    }
    return sheet;
}

}  // namespace

std::optional<PackedSheet> Pack(const std::vector<Area>& sizes) {
    std::vector<size_t> order(sizes.size());
    std::iota(order.begin(), order.end(), size_t(0));
    std::ranges::stable_sort(order, std::greater(),
                             [&](size_t i) { return std::pair(sizes[i].height, sizes[i].width); });
    int64_t total = 0;
    Area largest;
    for (const Area& size : sizes) {
        total += int64_t(size.width) * size.height;
        largest.width = std::max(largest.width, size.width);
        largest.height = std::max(largest.height, size.height);
    }

    // Looks for the smallest sheet that holds everything and isn't too long.
    std::vector<std::pair<int, int>> shapes;
    for (int width = RoundUp(largest.width); width <= LARGEST_SIDE; width += SIDE_STEP)
        for (int height = RoundUp(largest.height); height <= LARGEST_SIDE; height += SIDE_STEP)
            if (int64_t(width) * height >= total && std::max(width, height) <= 2 * std::min(width, height))
                shapes.emplace_back(width, height);
    // Among equal areas the narrower shape comes first, since the sort is stable. The product fits
    // an int, being at most 4096 * 4096.
    std::ranges::stable_sort(shapes, {}, [](const auto& shape) { return shape.first * shape.second; });
    for (const auto& [width, height] : shapes) {
        PackedSheet sheet{width, height, {}};
        if (TryPack(sizes, order, sheet)) return Cropped(std::move(sheet));
    }
    return std::nullopt;
}
