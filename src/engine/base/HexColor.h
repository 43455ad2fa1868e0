// Reads the colours that texts, templates and skeletons contain.
#pragma once

#include <charconv>
#include <optional>
#include <string_view>

#include "engine/base/Geometry.h"

// Reads a colour written as RRGGBB or RRGGBBAA. Returns nullopt for any other text.
inline std::optional<Color32> ReadHexColor(std::string_view digits) {
    if (digits.size() != 6 && digits.size() != 8) return std::nullopt;
    uint32_t rgba = 0;
    const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), rgba, 16);
    if (error != std::errc() || end != digits.data() + digits.size()) return std::nullopt;
    if (digits.size() == 6) rgba = rgba << 8 | 0xFF;
    return Color32(uint8_t(rgba >> 24), uint8_t(rgba >> 16), uint8_t(rgba >> 8), uint8_t(rgba));
}
