// Amounts as players see them, lists in one text, and comparing texts without regard to case.
#pragma once

#include "engine/base/Format.h"

namespace VtUtil {

// 1,234,567
std::string GetComma(int64_t number);
// 512 B, 1.50 KB, 20.00 MB
std::string GetMemoryString(uint32_t bytes);

// The parts with the joining text between them.
std::string MergeStrings(std::string_view joint, const std::vector<std::string>& parts);
// The parts between separators, also empty ones. Nothing for the empty text.
std::vector<std::string> GetSplitListByString(std::string_view text, char separator);
// Each element with the separator behind it, the last one too.
template <class Elements>
std::string GetSplitStringByList(const Elements& elements, char separator) {
    std::string text;
    for (const auto& element : elements) (text += Value(element).ToString()) += separator;
    return text;
}

// Small letters, the same on every device whatever its language.
std::string ToLower(std::string_view text);
bool IsContainStringIgnoreCase(std::string_view text, std::string_view wanted);

}  // namespace VtUtil
