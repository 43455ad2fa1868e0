// The index of a baked atlas: a text file beside the atlas's picture. content/art/README.md describes the format.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

class SpriteCollection;

struct AtlasIndex {
    struct Sides {
        int left = 0, right = 0, top = 0, bottom = 0;
        bool operator==(const Sides&) const = default;
    };
    struct Sprite {
        std::string name;
        int x = 0, y = 0, width = 0, height = 0;  // pixels from the upper left corner of the atlas
        Sides border;                             // the borders of a sliced sprite, which don't stretch
        Sides padding;                            // the transparent edges that were trimmed
        float pivotX = 0, pivotY = 0;             // pixels from the upper left corner of the untrimmed picture
    };

    // Parses an index. Returns none if the text is invalid. Leaves out sprites that can't be read or lie outside the
    // atlas.
    static std::optional<AtlasIndex> Parse(std::string_view text);

    // Parses a text with one index for each page of a sprite collection. Returns an empty vector if any index is
    // invalid.
    static std::vector<AtlasIndex> ParsePages(std::string_view text);

    // Converts all sprites to T, such as the UI's SpriteData. The members of T must be the name, position, size,
    // borders and paddings, in this order.
    template <class T>
    std::vector<T> GetSprites() const {
        std::vector<T> all;
        all.reserve(sprites.size());
        for (const auto& [name, x, y, width, height, border, padding, pivotX, pivotY] : sprites)
            all.push_back({name, x, y, width, height, border.left, border.right, border.top, border.bottom,
                           padding.left, padding.right, padding.top, padding.bottom});
        return all;
    }

    // Adds all sprites to a collection, and sets the collection's scale to that of the atlas.
    void AddTo(SpriteCollection& collection, int materialId = 0) const;

    std::string name;
    int width = 0, height = 0;
    float pixelsPerUnit = 1;
    std::vector<Sprite> sprites;
};
