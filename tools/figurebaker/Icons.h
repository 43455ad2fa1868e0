// The icons of what can be worn, drawn from the skins themselves.
#pragma once

#include "figurebaker/Portrait.h"

struct IconOrder {
    const Figure* figure = nullptr;
    std::vector<const Skin*> skins;  // the last one chooses the frame
    std::map<std::string, Tones> tones;
    std::string name;
    // The names of gray pictures that the interface tints and lays over the icon, by the dye that each covers.
    std::map<std::string, std::string> overlays;
};

// Draws the icons. Throws a SourceError for a skin without a frame.
std::vector<SpriteDrawing> DrawIcons(const std::vector<IconOrder>& orders);
