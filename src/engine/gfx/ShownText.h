// Cleans texts that somebody has typed or pasted.
#pragma once

#include "engine/gfx/Font.h"

// Removes what can't be shown: invalid UTF-8, characters that no font has, and invisible joiners. A letter and its
// accent become one character if Unicode has such a character. The parts of a Korean syllable are joined in the same
// way.
std::string KeepShown(const Font& font, std::string_view text);
