// Functions that find the places where a line of Latin, Korean or Japanese text may end.
#pragma once

#include <string_view>

// The character that begins at this byte of a UTF-8 text; 0 at or past the end.
char32_t CharacterAt(std::string_view text, size_t at);
bool BeginsNoLine(char32_t character);
// Whether a line may end between two characters. Lines don't begin with closing punctuation or end with opening
// punctuation. Consecutive katakana are one word.
bool MayBreakBetween(char32_t before, char32_t after);
// Whether a Japanese phrase ends between `before` and `after`. `earlier` is the character in front of `before`, or 0.
// Phrases end after punctuation, after a noun's particle, and where hiragana change to other characters.
bool EndsPhrase(char32_t earlier, char32_t before, char32_t after);
// Whether a sentence ends before this byte of a text. False if a digit or a lower-case letter follows, since the full
// stop may then belong to an abbreviation.
bool EndsSentence(std::string_view text, size_t at);
