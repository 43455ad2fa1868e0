// Drawings can use dyes ("A", "hair-light", "body-line") like colours of the palette. The game dyes a figure by tinting
// its sprites. So the baker splits each dyed drawing into layers. Each tone of each dye gets a white layer, and the
// undyed parts get the last layer.
#pragma once

#include <set>

#include "artbaker/Picture.h"
#include "figurebaker/Figure.h"

constexpr std::array<const char*, 5> DYES{"body", "eye", "hair", "A", "B"};

bool IsDye(const std::string& colourFamily);

// The layers of a dye, in the order of the colour table. Their sprites' names end in "_base", "_layer1" and "_layer2".
enum DyeLayer { PlainLayer, LightLayer, LineLayer, DYE_LAYER_COUNT };
// The game doesn't tint this layer of a sprite.
constexpr int UNDYED_LAYER = 6;

using Rgb = std::array<double, 3>;  // 0 to 1
using Tones = std::array<Rgb, DYE_LAYER_COUNT>;

std::string HexOf(const Rgb& colour);
Tones TonesOf(const DrawingWords& palette, const std::string& colourFamily);

// Paints dyes in their `tones`. Dyes without tones become black. With `keepsOthers`, colours that aren't dyes stay.
Recolouring Dyed(std::map<std::string, Tones> tones, bool keepsOthers = true);
// Paints a dye's plain tone red, its light tone green, its line tone blue, and everything else black. So the red, green
// and blue of a pixel tell SeparateLayers how much of each tone the pixel has.
Recolouring Weights(const std::string& dye);

// The dyes that a drawing uses, in the order of DYES.
std::vector<std::string> DyesOf(const Figure& figure, const Piece& piece);

// Returns the layers of each dye, and then the undyed layer. `weights` contains one picture for each dye, painted with
// Weights(). In `undyed`, all dyes are black.
std::vector<Picture> SeparateLayers(const std::vector<Picture>& weights, const Picture& undyed);

// Makes a sprite name from which the game recognises the dye. Throws a SourceError if the skin has no such dye, or if
// the skin's own name is unsuitable.
std::string DyedSpriteName(const Skin& skin, const std::string& dye, size_t number);
