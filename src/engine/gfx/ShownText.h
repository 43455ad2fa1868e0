// Cleans texts that somebody has typed or pasted.
#pragma once

#include "engine/gfx/Font.h"

// Removes what can't be shown: invalid UTF-8, characters that no font has, and invisible joiners. A letter and its
// accent, or the parts of a syllable, become one character where there is one.
std::string KeepShown(const Font& font, std::string_view text);
