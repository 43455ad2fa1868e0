// The table from which the game takes the tones of a dye: a plain tone, a light one, and one for the outlines.
#pragma once

#include "figurebaker/Dye.h"

// A dye with several colours, from a row of the table ColorListData. `index` is the row's CustomColorId.
struct CustomDye {
    int64_t index = 0;
    std::vector<Rgb> colours;  // the first is for the bottom of a drawing, the last for its top
    Tones GetTones(const DrawingWords& palette) const;
};

// The tones that the game uses for a colour. The game finds the most similar colour in its colour table, and scales the
// tones of that colour.
Tones ShadeColour(const DrawingWords& palette, const Rgb& colour, bool isSkin);

// The text of a template with a VtCharColorTable.
std::string ColourTableTemplate(const DrawingWords& palette, const std::vector<CustomDye>& customDyes);
