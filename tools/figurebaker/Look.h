// Makes pictures for judging drawings and motions.
#pragma once

#include "figurebaker/Figure.h"

// `outfits` are lists of skins with commas between. "hair=rose" among them picks a dye's colour from the palette,
// "back" shows that view, and a name that ends in "*" gives an outfit for each skin that begins so.
//
// Without motions it draws a contact sheet of the outfits from all sides. With motions it draws a film strip of each,
// taking the outfits in turn; "walk*" stands for all that begin so.
void Look(const Figure& figure, const std::vector<std::string>& outfits, const std::vector<std::string>& motions,
          const std::filesystem::path& out);
