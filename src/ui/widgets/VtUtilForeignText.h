// The few labels with marks=true (see Kit/Text) interpret markup such as "[603930]" and "[b]". What players have
// written must be escaped there, or it could colour the surrounding text or pass for the game's own.
#pragma once

#include <algorithm>
#include <string>
#include <string_view>

#include "engine/base/Containers.h"
#include "engine/base/Utf16.h"

namespace VtUtil {

// Removes characters that the font lacks, such as other devices' emoji. They would show as boxes.
std::string Readable(std::string_view words);

// Escapes markup, so that a label shows the text literally.
inline std::string AsWritten(std::string_view text) {
    constexpr std::string_view joiner = "\u2060";  // invisible; keeps the bracket from starting a tag
    std::string safe;
    for (char letter : Readable(text)) {
        safe += letter;
        if (letter == '[') safe += joiner;
    }
    return safe;
}

// Cuts another player's text to `longest`, but never below 140 letters: the text may have been written before the game
// lowered its limit. Lines after the eighth are joined to it.
inline std::string Tidy(std::string_view text, int32_t longest) {
    constexpr int usualLimit = 140, mostLines = 8;
    std::string tidy = Readable(Utf16Prefix(text, size_t(std::max(longest, usualLimit))));
    int lines = 1;
    for (char& letter : tidy)
        if (letter == '\n' && ++lines > mostLines) letter = ' ';
    return tidy;
}

// A message as one paragraph, whatever line breaks it was written with.
inline std::string InOneParagraph(std::string_view message) {
    std::string line = Readable(message);
    std::ranges::replace(line, '\n', ' ');
    return line;
}

// A message in one paragraph. If it is longer than `longest`, it is cut after `kept` letters, and dots follow. Without
// `kept`, text and dots together are as long as `longest`. The cut moves back to a word's end if that loses little.
inline std::string Beginning(std::string_view message, size_t longest, size_t kept = 0) {
    constexpr std::string_view dots = "...";
    const std::string line = InOneParagraph(message);
    if (Utf16Length(line) <= longest) return line;
    std::string beginning(Utf16Prefix(line, kept > 0 ? kept : longest - dots.size()));
    const size_t end = line[beginning.size()] == ' ' ? beginning.size() : beginning.find_last_of(' ');
    if (end != std::string::npos && end > beginning.size() / 2) beginning.resize(end);
    return beginning.append(dots);
}

// A player's name. A bad or an old server may send one of any length, although players may choose only ten letters.
inline std::string TidyName(std::string_view name) {
    constexpr size_t longest = 16;
    return InOneParagraph(Utf16Prefix(name, longest));
}

// Cuts a text to a length that only a broken or hostile server exceeds. A null text stays null.
inline void Shorten(Text& words, size_t longest) {
    if (words.size() > longest) words = std::string(Utf16Prefix(words, longest));
}

}  // namespace VtUtil
