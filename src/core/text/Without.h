#pragma once

#include <string>
#include <string_view>

// Removes every occurrence of `part` from the text, and returns the result. `part` must not be empty.
inline std::string Without(std::string text, std::string_view part) {
    for (size_t at = text.find(part); at != std::string::npos; at = text.find(part, at)) text.erase(at, part.size());
    return text;
}
