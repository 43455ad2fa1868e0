// Labels understand marks such as "[603930]" and "[b]". What other people wrote must not: it would colour the text
// around it, or pass for the game's own words.
#pragma once

#include <string>
#include <string_view>

namespace VtUtil {

// The text as a label shows it letter by letter, brackets and all.
inline std::string AsWritten(std::string_view text) {
    constexpr std::string_view joiner = "\u2060";  // can't be seen, and makes the bracket one of the text
    std::string safe;
    for (char letter : text) {
        safe += letter;
        if (letter == '[') safe += joiner;
    }
    return safe;
}

}  // namespace VtUtil
