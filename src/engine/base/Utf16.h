// Measures and cuts UTF-8 texts. Lengths and limits are in UTF-16 units: a letter or a Hangul syllable is one unit, an
// emoji is two. Invalid UTF-8 bytes count as one unit each.
#pragma once

#include <string>
#include <string_view>

// Removes the first character of a text and returns it. The text must not be empty. An invalid byte becomes U+FFFD.
char32_t TakeCharacter(std::string_view& text);
// True for kana, Chinese characters and their punctuation.
bool IsJapanese(char32_t character);

size_t Utf16Length(std::string_view text);
// The longest prefix with at most `units` units. A character is never cut in two.
std::string_view Utf16Prefix(std::string_view text, size_t units);
// The last unit of a text; 0 for an empty one.
char16_t LastUtf16Unit(std::string_view text);
// The text without the characters that take two units.
std::string RemoveSurrogatePairs(std::string_view text);

std::u16string ToUtf16(std::string_view text);
// A lone surrogate becomes U+FFFD, the replacement character.
std::string ToUtf8(std::u16string_view text);
void AppendUtf8(std::string& text, char32_t character);
