// Makes pictures for judging drawings and motions.
#pragma once

#include "figurebaker/Figure.h"

// An outfit is a list of skins with commas between them. In this list, "hair=rose" gives a dye a colour of the palette,
// and "back" shows the figure from behind. "hat_*" makes one outfit for each skin whose name begins with "hat_".
//
// Without motions, Look draws the outfits from all sides. Otherwise, it draws a film strip of each motion, and uses the
// next outfit for each strip. The motion "walk*" stands for all motions whose names begin with "walk".
void Look(const Figure& figure, const std::vector<std::string>& outfits, const std::vector<std::string>& motions,
          const std::filesystem::path& out);
