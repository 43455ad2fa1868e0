// Prepares other players' texts for display in labels. Labels with marks=true (see Kit/Text) interpret markup such as
// "[b]". For these labels, escape the text with AsWritten. Otherwise, players could imitate the game's own messages.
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
    constexpr std::string_view joiner = "\u2060";  // invisible character; a "[" in front of it doesn't start a tag
    std::string safe;
    for (char letter : Readable(text)) {
        safe += letter;
        if (letter == '[') safe += joiner;
    }
    return safe;
}

// Cuts another player's text to 140 letters, or to `longest` letters if `longest` is greater than 140. Line breaks
// after the eighth line become spaces.
inline std::string Tidy(std::string_view text, int32_t longest) {
    // `longest` is the current limit. Older texts may have 140 letters even if the limit is lower now.
    constexpr int usualLimit = 140, mostLines = 8;
    std::string tidy = Readable(Utf16Prefix(text, size_t(std::max(longest, usualLimit))));
    int lines = 1;
    for (char& letter : tidy)
        if (letter == '\n' && ++lines > mostLines) letter = ' ';
    return tidy;
}

// Joins a message's lines into one paragraph.
inline std::string InOneParagraph(std::string_view message) {
    std::string line = Readable(message);
    std::ranges::replace(line, '\n', ' ');
    return line;
}

// Returns the message in one paragraph. A message longer than `longest` is cut and ends with dots.
// `kept` is the largest number of letters before the dots, or 0 for as many as fit.
inline std::string Beginning(std::string_view message, size_t longest, size_t kept = 0) {
    constexpr std::string_view dots = "...";
    const std::string line = InOneParagraph(message);
    if (Utf16Length(line) <= longest) return line;
    std::string beginning(Utf16Prefix(line, kept > 0 ? kept : longest - dots.size()));
    const size_t end = line[beginning.size()] == ' ' ? beginning.size() : beginning.find_last_of(' ');
    if (end != std::string::npos && end > beginning.size() / 2) beginning.resize(end);  // cuts between words
    return beginning.append(dots);
}

// Cuts a player's name to 16 letters. A name can have only ten letters, but a bad or old server may send longer names.
inline std::string TidyName(std::string_view name) {
    constexpr size_t longest = 16;
    return InOneParagraph(Utf16Prefix(name, longest));
}

// Limits a text to `longest` letters. Only a broken or hostile server sends longer texts.
inline void Shorten(Text& words, size_t longest) {
    if (words.size() > longest) words = std::string(Utf16Prefix(words, longest));
}

}  // namespace VtUtil
