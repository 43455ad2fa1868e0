#include "figurebaker/ColourTable.h"

#include <algorithm>
#include <cmath>

namespace {

const std::vector<std::string> KINDS{"EYE", "HAIR", "BODY", "CLOTH", "LEATHER", "SILK", "METAL"};

// The palette colours that go into the game's colour table. For any other colour, the game takes the most similar of
// these colours and scales its tones.
const std::vector<std::string>& ReferencesOf(bool isSkin) {
    static const std::vector<std::string> skins{"skin", "skintan", "wood", "hairbrown"};
    static const std::vector<std::string> others{"white", "cream",   "stone", "hairbrown", "wood",
                                                 "honey", "apricot", "coral", "rose",      "lilac",
                                                 "sky",   "mint",    "leaf",  "pine",      "night"};
    return isSkin ? skins : others;
}

// The table has six layers. The drawings use the first three.
std::string LayersOf(const Tones& tones) {
    std::string text = "layerColors ";
    for (size_t i = 0; i < 6; i++) text += (i ? ", " : "") + HexOf(tones[i < tones.size() ? i : 0]);
    return text + "\n";
}

}  // namespace

Tones ShadeColour(const DrawingWords& palette, const Rgb& colour, bool isSkin) {
    Tones nearest = TonesOf(palette, std::ranges::min(ReferencesOf(isSkin), {}, [&](const std::string& name) {
                                const Rgb plain = TonesOf(palette, name)[PlainLayer];
                                return std::hypot(plain[0] - colour[0], plain[1] - colour[1], plain[2] - colour[2]);
                            }));
    const Rgb reference = nearest[PlainLayer];
    for (Rgb& tone : nearest)
        for (size_t i = 0; i < tone.size(); i++) tone[i] *= colour[i] / reference[i];
    return nearest;
}

// The colours are listed from the bottom up. A drawing is lightest at its top, so the last colour is the light tone.
Tones CustomDye::GetTones(const DrawingWords& palette) const {
    const Rgb darkest =
        std::ranges::min(colours, {}, [](const Rgb& colour) { return colour[0] + colour[1] + colour[2]; });
    return {colours.front(), colours.back(), ShadeColour(palette, darkest, false)[LineLayer]};
}

std::string ColourTableTemplate(const DrawingWords& palette, const std::vector<CustomDye>& customDyes) {
    std::string text = "VtCharColorTable\n  ColorSetList\n";
    for (const std::string& kind : KINDS) {
        text += "    - ColorKind " + kind + "\n      ColorList\n";
        for (const std::string& name : ReferencesOf(kind == "BODY"))
            text += "        - colorName " + name + "\n          " + LayersOf(TonesOf(palette, name));
    }
    if (!customDyes.empty()) text += "  CustomIndexColorList\n";
    for (const CustomDye& dye : customDyes) {
        text += "    - CustomIndex " + std::to_string(dye.index) + "\n      ColorList\n";
        for (const std::string& kind : KINDS)
            text += "        - kind " + kind + "\n          " + LayersOf(dye.GetTones(palette));
    }
    return text;
}
