// Masks an id for reports: enough remains to tell two ids apart, but not to identify the player.
#pragma once

#include <string>

inline std::string MaskId(const std::string& id) {
    if (id.empty()) return "none";
    return "***" + (id.size() < 8 ? std::string() : id.substr(id.size() - 3));
}
