// Draws the icons of clothes, hair and other skins from the skins' own drawings.
#pragma once

#include "figurebaker/Portrait.h"

struct IconOrder {
    const Figure* figure = nullptr;
    std::vector<const Skin*> skins;  // from the bottom up; the last skin's IconFrame is used
    std::map<std::string, Tones> tones;
    std::string name;
    // For each dye, the name of a gray picture that the interface tints and lays over the icon.
    std::map<std::string, std::string> overlays;
};

// Draws the icons. Throws a SourceError if a skin's <icon> is missing or shows nothing.
std::vector<SpriteDrawing> DrawIcons(const std::vector<IconOrder>& orders);
