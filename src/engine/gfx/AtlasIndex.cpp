#include "engine/gfx/AtlasIndex.h"

#include <sstream>

#include "engine/gfx/SpriteCollection.h"

namespace {

std::istream& operator>>(std::istream& from, AtlasIndex::Sides& sides) {
    return from >> sides.left >> sides.right >> sides.top >> sides.bottom;
}

bool Fits(const AtlasIndex::Sprite& sprite, const AtlasIndex& atlas) {
    return sprite.x >= 0 && sprite.y >= 0 && sprite.width > 0 && sprite.height > 0 &&
           sprite.width <= atlas.width - sprite.x && sprite.height <= atlas.height - sprite.y;
}

}  // namespace

std::optional<AtlasIndex> AtlasIndex::Parse(std::string_view text) {
    std::istringstream lines{std::string(text)};
    std::string line, word;
    AtlasIndex atlas;
    std::getline(lines, line);
    std::istringstream head(line);
    if (!(head >> word >> atlas.name >> atlas.width >> atlas.height >> atlas.pixelsPerUnit) || word != "atlas" ||
        !(atlas.pixelsPerUnit > 0))
        return std::nullopt;
    while (std::getline(lines, line)) {
        std::istringstream values(line);
        Sprite sprite;
        if (values >> sprite.name >> sprite.x >> sprite.y >> sprite.width >> sprite.height >> sprite.border >>
                sprite.padding >> sprite.pivotX >> sprite.pivotY &&
            Fits(sprite, atlas))
            atlas.sprites.push_back(std::move(sprite));
    }
    return atlas;
}

std::vector<AtlasIndex> AtlasIndex::ParsePages(std::string_view text) {
    std::vector<AtlasIndex> pages;
    while (!text.empty()) {
        const size_t next = text.find("\natlas ");
        const size_t length = next == std::string_view::npos ? text.size() : next + 1;
        std::optional<AtlasIndex> page = Parse(text.substr(0, length));
        if (!page) return {};
        pages.push_back(std::move(*page));
        text.remove_prefix(length);
    }
    return pages;
}

void AtlasIndex::AddTo(SpriteCollection& collection, int materialId) const {
    collection.halfTargetHeight = pixelsPerUnit;
    collection.invOrthoSize = 1;
    for (const Sprite& sprite : sprites) {
        // A collection's coordinates start at the lower left corner.
        const glm::vec2 painted(sprite.padding.left + sprite.width + sprite.padding.right,
                                sprite.padding.top + sprite.height + sprite.padding.bottom);
        collection.Add({.name = sprite.name,
                        .pixels = {float(sprite.x), float(height - sprite.y - sprite.height), float(sprite.width),
                                   float(sprite.height)},
                        .offset = {sprite.padding.left, sprite.padding.bottom},
                        .painted = painted,
                        .pivot = {sprite.pivotX / painted.x, 1 - sprite.pivotY / painted.y}},
                       glm::vec2(width, height), pixelsPerUnit, materialId);
    }
}
