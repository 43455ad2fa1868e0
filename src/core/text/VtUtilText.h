// Text helpers: formatting amounts, joining and splitting, and case-insensitive comparison.
#pragma once

#include "engine/base/Format.h"

namespace VtUtil {

// A number with commas, such as "1,234,567".
std::string GetComma(int64_t number);
// A size as text, such as "512 B", "1.50 KB" or "20.00 MB".
std::string GetMemoryString(uint32_t bytes);

// Joins the parts with a separator.
std::string MergeStrings(std::string_view joint, const std::vector<std::string>& parts);
// Splits at a separator, keeping empty parts. An empty text gives no parts.
std::vector<std::string> GetSplitListByString(std::string_view text, char separator);
// Joins elements with a separator after each, including the last.
template <class Elements>
std::string GetSplitStringByList(const Elements& elements, char separator) {
    std::string text;
    for (const auto& element : elements) (text += Value(element).ToString()) += separator;
    return text;
}

// Locale-independent lower case.
std::string ToLower(std::string_view text);
bool IsContainStringIgnoreCase(std::string_view text, std::string_view wanted);
// Removes white space, including Unicode's special blanks, from both ends.
std::string Trim(std::string_view text);
// Whether a name has only Latin letters, digits and whole Korean syllables, as names of players and guilds must.
bool HasOnlyNameLetters(std::string_view name);

}  // namespace VtUtil
