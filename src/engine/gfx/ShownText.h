// Cleans texts that somebody has typed or pasted.
#pragma once

#include "engine/gfx/Font.h"

// Removes what can't be shown: invalid UTF-8, characters that no font has, and invisible joiners. A letter and its
// accent, or the parts of a syllable, are joined into one character if there is one for them.
std::string KeepShown(const Font& font, std::string_view text);
