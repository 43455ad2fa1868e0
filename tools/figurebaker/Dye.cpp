/*
 * Translates the dyes in drawings into colours, and splits drawn pictures into layers that can be
 * tinted. DyesOf tells which dyes a piece uses. Weights then gives a recolouring for each of them,
 * and SeparateLayers turns the pictures painted that way, together with one whose dyes are black,
 * into a stack of layers. Dyed is the common base: it paints real tones, weights or black,
 * depending on the tones it gets.
 */
#include "figurebaker/Dye.h"

#include <algorithm>
#include <cmath>
#include <cstdio>

namespace {

constexpr double DEEP = 0.3;  // "coral-deep" is "coral" with this much of "coral-line" mixed in

// "A-light" is of the family "A".
std::string FamilyOf(const std::string& colour) { return colour.substr(0, colour.find('-')); }

// Marks a pixel that the layers above cover fully. It differs from 0, which means that the pixel
// is still open but this layer has no part in it. ByteOf turns both into a transparent pixel.
constexpr float HIDDEN = -1;

// Extends a layer by a few pixels beneath the layers that hide it, so that no seam opens between them when the figure
// is drawn small.
void ContinueBelowOthers(std::vector<float>& cover, int width, int height) {
    constexpr int REACH = 5;
    for (int step = 0; step < REACH; step++) {
        // Reading from a copy lets the layer grow by just one pixel in each step, equally in all
        // directions.
        const std::vector<float> before = cover;
        // The outermost pixels are left out, so that all four neighbours lie inside the picture.
        for (int y = 1; y < height - 1; y++) {
            for (int at = y * width + 1; at < (y + 1) * width - 1; at++) {
                if (before[at] != HIDDEN) continue;
                float sum = 0, count = 0;
                for (const int neighbour : {at - 1, at + 1, at - width, at + width})
                    if (before[neighbour] != HIDDEN) sum += before[neighbour], count++;
                // Only neighbours that aren't hidden count: 1 and 0 beside two hidden ones give
                // 0.5.
                if (count > 0) cover[at] = sum / count;
            }
        }
    }
}

uint8_t ByteOf(double share) { return uint8_t(std::lround(std::clamp(share, 0.0, 1.0) * 255)); }

}  // namespace

bool IsDye(const std::string& colourFamily) { return std::ranges::count(DYES, colourFamily) > 0; }

std::string HexOf(const Rgb& colour) {
    // Holds '#', six digits and the final zero.
    char text[8];
    std::snprintf(text, sizeof text, "#%02x%02x%02x", ByteOf(colour[0]), ByteOf(colour[1]), ByteOf(colour[2]));
    return text;
}

// The palette must hold the colour itself and its "-light" and "-line" forms, or this throws. The
// order of the result is that of DyeLayer.
Tones TonesOf(const DrawingWords& palette, const std::string& colourFamily) {
    const auto read = [&](const char* ending) {
        const auto found = palette.find(colourFamily + ending);
        if (found == palette.end()) throw std::runtime_error("no colour " + colourFamily + " in the palette");
        // Skips the '#' and reads the rest as one number, with red in the highest byte.
        const int value = std::stoi(found->second.substr(1), nullptr, 16);
        return Rgb{(value >> 16) / 255.0, (value >> 8 & 255) / 255.0, (value & 255) / 255.0};
    };
    return {read(""), read("-light"), read("-line")};
}

Recolouring Dyed(std::map<std::string, Tones> tones, bool keepsOthers) {
    return [tones = std::move(tones), keepsOthers](const std::string& colour) -> std::string {
        // "hair-deep" splits into "hair" and "-deep". The tone keeps its dash, so it is empty for
        // a plain colour.
        const std::string family = FamilyOf(colour), tone = colour.substr(family.size());
        const auto found = tones.find(family);
        // A dye without tones becomes black even with `keepsOthers`, so that no dye's name is left
        // as a colour.
        if (found == tones.end()) return keepsOthers && !IsDye(family) ? colour : "#000000";
        const auto& [plain, light, line] = found->second;
        if (tone.empty()) return HexOf(plain);
        if (tone == "-light") return HexOf(light);
        if (tone == "-line") return HexOf(line);
        if (tone != "-deep") return colour;
        Rgb deep;
        for (size_t i = 0; i < deep.size(); i++) deep[i] = std::lerp(plain[i], line[i], DEEP);
        return HexOf(deep);
    };
}

Recolouring Weights(const std::string& dye) { return Dyed({{dye, {Rgb{1, 0, 0}, Rgb{0, 1, 0}, Rgb{0, 0, 1}}}}, false); }

std::vector<std::string> DyesOf(const Figure& figure, const Piece& piece) {
    std::set<std::string> families;
    // The drawing is made only to hear of its colours, and its text is dropped. The callback still
    // has to return a valid colour.
    figure.drawings.Svg(piece, {}, [&, black = Dyed({})](const std::string& colour) {
        families.insert(FamilyOf(colour));
        return black(colour);
    });
    std::vector<std::string> dyes;
    for (const char* dye : DYES)
        if (families.contains(dye)) dyes.push_back(dye);
    return dyes;
}

std::vector<Picture> SeparateLayers(const std::vector<Picture>& weights, const Picture& undyed) {
    constexpr float NOISE = 0.02f;  // the error of rounding to bytes
    const size_t count = undyed.pixels.size() / 4;
    // All pictures must have the size of `undyed`. With two dyes there are seven layers, and layer
    // 4 is the light tone of the second dye. Layer 0 lies at the bottom.
    std::vector<Picture> layers(weights.size() * DYE_LAYER_COUNT + 1, Picture(undyed.width, undyed.height));

    // The layers are made from the top down. For each pixel, `left` is the share that no layer covers yet.
    std::vector<float> left(count, 1);
    for (size_t at = 0; at < count; at++) {
        const uint8_t* pixel = &undyed.pixels[at * 4];
        float share = 1;
        // What the dyes' weights leave of 1 is the undyed share of the pixel.
        for (const Picture& weight : weights)
            for (int tone = 0; tone < DYE_LAYER_COUNT; tone++) share -= weight.pixels[at * 4 + tone] / 255.0f;
        const float cover = share * pixel[3] / 255;
        // This also keeps the division below away from a share near 0.
        if (cover < NOISE) continue;
        // The black of the dyes has darkened the pixel, and dividing by the share undoes that.
        // White that fills half of a pixel beside a dye reads as 0.5, and 0.5 / 0.5 is white
        // again.
        for (int c = 0; c < 3; c++) layers.back().pixels[at * 4 + c] = ByteOf(pixel[c] / 255.0 / share);
        layers.back().pixels[at * 4 + 3] = ByteOf(cover);
        left[at] -= cover;
    }
    std::vector<float> cover(count);
    // Starts just below the undyed layer, which is already done.
    for (size_t layer = layers.size() - 1; layer-- > 0;) {
        const Picture& weight = weights[layer / DYE_LAYER_COUNT];
        for (size_t at = 0; at < count; at++) {
            const float part =
                weight.pixels[at * 4 + layer % DYE_LAYER_COUNT] / 255.0f * weight.pixels[at * 4 + 3] / 255;
            // Rounding errors would make opaque pixels slightly transparent, so the last layer covers all that is left.
            const bool isLast = left[at] - part < NOISE && part > 0;
            // The layers above hide a part of this one, so its cover is relative to what they
            // leave: a part of 0.2 where 0.8 is left needs a cover of 0.25.
            cover[at] = left[at] < NOISE ? HIDDEN : isLast ? 1 : part / left[at];
            left[at] -= part;
        }
        // Changes `cover` but not `left`, so the layers further down still reckon with the true
        // shares.
        ContinueBelowOthers(cover, undyed.width, undyed.height);
        for (size_t at = 0; at < count; at++) {
            // Transparent pixels are white too, so that blending with them can't darken an edge.
            std::fill_n(&layers[layer].pixels[at * 4], 3, 255);
            layers[layer].pixels[at * 4 + 3] = ByteOf(cover[at]);
        }
    }
    return layers;
}

std::string DyedSpriteName(const Skin& skin, const std::string& dye, size_t number) {
    // The game looks for these marks in a sprite's name, in this order. The first that it finds determines the dye.
    static constexpr std::array<const char*, 7> MARKS{"hacc", "zaa", "zab", "eye", "hair", "ca", "cb"};
    static const std::map<std::pair<std::string, std::string>, std::string> AREAS{{{"clothes", "A"}, "ca"},
                                                                                  {{"clothes", "B"}, "cb"},
                                                                                  {{"accessory", "A"}, "zaa"},
                                                                                  {{"accessory", "B"}, "zab"},
                                                                                  {{"hair", "B"}, "hacc"}};
    // The names of the other dyes are marks themselves, so "hair" and 2 give "hair2" for any kind
    // of skin.
    if (dye != "A" && dye != "B") return dye + std::to_string(number);
    const auto area = AREAS.find({skin.kind, dye});
    if (area == AREAS.end()) throw SourceError(skin.place, "a skin of the kind '" + skin.kind + "' has no dye " + dye);
    const std::string& mark = area->second;
    if (skin.kind != "accessory") return mark + std::to_string(number);

    const std::string name = skin.name + "-" + mark + std::to_string(number);
    std::string lower = name;
    std::ranges::transform(lower, lower.begin(), [](unsigned char c) { return std::tolower(c); });
    // The name contains its own mark, so the search finds something as long as the marks of
    // accessories are in MARKS.
    const char* first =
        *std::ranges::find_if(MARKS, [&](const char* other) { return lower.find(other) != lower.npos; });
    // A skin "chacc" with dye A gives "chacc-zaa0", where "hacc" is found before "zaa", so the
    // name is refused.
    if (first != mark || skin.name.find('-') != skin.name.npos || skin.name.find("_base") != skin.name.npos)
        throw SourceError(skin.place, "a dyed accessory's name must not hold '-', '_base', 'hacc' or 'zaa'");
    return name;
}
