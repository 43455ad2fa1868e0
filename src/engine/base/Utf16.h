// Lengths and limits as players' devices count them: in UTF-16 units, over our UTF-8 texts. A letter or a Hangul
// syllable is one unit, an emoji is two. Invalid UTF-8 bytes count as one unit each.
#pragma once

#include <string>
#include <string_view>

// Takes the first character off a text that is not empty: U+FFFD for a byte that is no valid UTF-8.
char32_t TakeCharacter(std::string_view& text);
// Kana, Chinese characters and their punctuation.
bool IsJapanese(char32_t character);

size_t Utf16Length(std::string_view text);
// The longest prefix of a text with at most this many units. A character is never cut in two.
std::string_view Utf16Prefix(std::string_view text, size_t units);
// The last unit of a text; 0 for an empty one.
char16_t LastUtf16Unit(std::string_view text);
// The text without the characters that take two units.
std::string RemoveSurrogatePairs(std::string_view text);

std::u16string ToUtf16(std::string_view text);
// A lone surrogate becomes U+FFFD, the replacement character.
std::string ToUtf8(std::u16string_view text);
void AppendUtf8(std::string& text, char32_t character);
