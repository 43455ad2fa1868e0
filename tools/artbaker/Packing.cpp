#include "Packing.h"

#include <algorithm>
#include <numeric>
#include <optional>
#include <stdexcept>

namespace {

bool Contains(const Area& outer, const Area& inner) {
    return inner.x >= outer.x && inner.y >= outer.y && inner.x + inner.width <= outer.x + outer.width &&
           inner.y + inner.height <= outer.y + outer.height;
}

// Keeps the list of largest free rectangles, which may overlap, and puts each area where it leaves least over.
class FreeSpace {
public:
    FreeSpace(int width, int height) : free{{0, 0, width, height}} {}

    std::optional<Area> Take(const Area& size) {
        const Area* best = nullptr;
        std::pair<int, int> bestRest;
        for (const Area& space : free) {
            int restX = space.width - size.width, restY = space.height - size.height;
            std::pair rest{std::min(restX, restY), std::max(restX, restY)};
            if (restX >= 0 && restY >= 0 && (!best || rest < bestRest)) {
                best = &space;
                bestRest = rest;
            }
        }
        if (!best) return std::nullopt;
        Area taken{best->x, best->y, size.width, size.height};
        Cut(taken);
        return taken;
    }

private:
    void Cut(const Area& taken) {
        std::vector<Area> left;
        int right = taken.x + taken.width, bottom = taken.y + taken.height;
        for (const Area& space : free) {
            int spaceRight = space.x + space.width, spaceBottom = space.y + space.height;
            if (taken.x >= spaceRight || right <= space.x || taken.y >= spaceBottom || bottom <= space.y) {
                left.push_back(space);
                continue;
            }
            if (taken.x > space.x) left.push_back({space.x, space.y, taken.x - space.x, space.height});
            if (right < spaceRight) left.push_back({right, space.y, spaceRight - right, space.height});
            if (taken.y > space.y) left.push_back({space.x, space.y, space.width, taken.y - space.y});
            if (bottom < spaceBottom) left.push_back({space.x, bottom, space.width, spaceBottom - bottom});
        }
        free.clear();
        for (size_t i = 0; i < left.size(); i++) {
            bool isCovered = false;
            for (size_t j = 0; j < left.size() && !isCovered; j++)
                isCovered = i != j && Contains(left[j], left[i]) && (j < i || !Contains(left[i], left[j]));
            if (!isCovered) free.push_back(left[i]);
        }
    }

    std::vector<Area> free;
};

bool TryPack(const std::vector<Area>& sizes, const std::vector<size_t>& order, PackedSheet& sheet) {
    FreeSpace space(sheet.width, sheet.height);
    sheet.places.assign(sizes.size(), {});
    for (size_t index : order) {
        auto place = space.Take(sizes[index]);
        if (!place) return false;
        sheet.places[index] = *place;
    }
    return true;
}

}  // namespace

PackedSheet Pack(const std::vector<Area>& sizes) {
    std::vector<size_t> order(sizes.size());
    std::iota(order.begin(), order.end(), size_t(0));
    std::sort(order.begin(), order.end(), [&](size_t a, size_t b) {
        int sideA = std::max(sizes[a].width, sizes[a].height), sideB = std::max(sizes[b].width, sizes[b].height);
        return sideA != sideB ? sideA > sideB : a < b;
    });
    int64_t total = 0;
    for (const Area& size : sizes) total += int64_t(size.width) * size.height;
    for (int side = 64; side <= 4096; side *= 2) {
        for (PackedSheet sheet : {PackedSheet{side, side, {}}, PackedSheet{side * 2, side, {}}}) {
            if (sheet.width > 4096 || int64_t(sheet.width) * sheet.height < total) continue;
            if (TryPack(sizes, order, sheet)) return sheet;
        }
    }
    throw std::runtime_error("the sprites do not fit in one sheet of 4096 by 4096");
}
