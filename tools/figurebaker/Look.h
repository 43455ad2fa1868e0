// Makes pictures for judging drawings and motions.
#pragma once

#include "figurebaker/Figure.h"

// Each entry of `outfits` lists skins and the colours of dyes, such as "body,hair_*,hair=honey". "hair_*" makes one
// outfit for each skin whose name begins with "hair_". The word "back" shows the figure from behind.
//
// If `motions` is empty, Look draws each outfit from all sides. Otherwise, it draws one row of pictures for each
// motion. Each row shows one outfit, and the next row shows the next one. "walk*" stands for all motions whose names
// begin with "walk".
void Look(const Figure& figure, const std::vector<std::string>& outfits, const std::vector<std::string>& motions,
          const std::filesystem::path& out);
