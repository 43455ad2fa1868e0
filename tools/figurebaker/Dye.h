// Drawings can use dyes ("A", "hair-light", "body-line") like colours of the palette. The game dyes a figure by tinting
// its sprites, so a drawing with dyes is split here: into white layers, one for each tone of each dye, and a last layer
// for everything that isn't dyed.
#pragma once

#include <set>

#include "artbaker/Picture.h"
#include "figurebaker/Figure.h"

constexpr std::array<const char*, 5> DYES{"body", "eye", "hair", "A", "B"};

bool IsDye(const std::string& colourFamily);

// The layers of a dye. The names of sprites and the colour table use these numbers. Deep tones have no layer: they mix
// plain and line.
enum DyeLayer { PlainLayer, LightLayer, LineLayer, DYE_LAYER_COUNT };
// The game doesn't tint this layer of a sprite.
constexpr int UNDYED_LAYER = 6;

using Rgb = std::array<double, 3>;  // 0 to 1
using Tones = std::array<Rgb, DYE_LAYER_COUNT>;

std::string HexOf(const Rgb& colour);
Tones TonesOf(const DrawingWords& palette, const std::string& colourFamily);

// Paints dyes in the given tones, or in black if they have none. Other colours stay, or turn black too.
Recolouring Dyed(std::map<std::string, Tones> tones, bool keepsOthers = true);
// Paints how much each tone of one dye adds to a pixel: the plain tone in red, the light one in green, the line's in
// blue.
Recolouring Weights(const std::string& dye);

// The dyes that a drawing paints with, in the order of DYES.
std::vector<std::string> DyesOf(const Figure& figure, const Piece& piece);

// `weights` has a picture for each dye, painted with Weights(). In `undyed`, all dyes are black. Returns the layers of
// each dye and then the undyed one. Tinted and drawn in this order, they look like the dyed drawing.
std::vector<Picture> SeparateLayers(const std::vector<Picture>& weights, const Picture& undyed);

// A name for dyed sprites, without "_base", from which the game reads the right dye. Throws a SourceError where the
// skin has no such dye, or a name that would mislead the game.
std::string DyedSpriteName(const Skin& skin, const std::string& dye, size_t number);
