// Makes pictures for judging drawings and motions.
#pragma once

#include "figurebaker/Figure.h"

// `outfits` are lists of skins with commas between. "hair=rose" among them picks a dye's colour from the palette,
// "back" shows that view, and a name that ends in "*" gives an outfit for each skin that begins so.
//
// Without motions, it draws the outfits from all sides. Otherwise, it draws a film strip of each motion, each in the
// next outfit. The motion "walk*" stands for all whose names begin with "walk".
void Look(const Figure& figure, const std::vector<std::string>& outfits, const std::vector<std::string>& motions,
          const std::filesystem::path& out);
