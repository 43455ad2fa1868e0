// Makes the shapes of letters thicker, for bold text and for outlines around letters.
#pragma once

#include <ft2build.h>
#include FT_OUTLINE_H

// Moves the border of a shape outwards. The distance is in 64ths of a pixel. On an error the shape stays as it is.
void Widen(FT_Library library, FT_Outline& shape, float distance);
