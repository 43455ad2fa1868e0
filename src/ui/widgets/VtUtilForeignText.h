// The few labels with marks=true (see Kit/Text) interpret markup such as "[603930]" and "[b]". What players have
// written must be escaped for them, or it could colour the surrounding text or pass for the game's own.
#pragma once

#include <string>
#include <string_view>

namespace VtUtil {

// Escapes markup, so that a label shows the text literally.
inline std::string AsWritten(std::string_view text) {
    constexpr std::string_view joiner = "\u2060";  // invisible; keeps the bracket from starting a tag
    std::string safe;
    for (char letter : text) {
        safe += letter;
        if (letter == '[') safe += joiner;
    }
    return safe;
}

}  // namespace VtUtil
