// An id as reports may hold it: enough to tell two apart, too little to know whose it is.
#pragma once

#include <string>

inline std::string MaskId(const std::string& id) {
    if (id.empty()) return "none";
    return "***" + (id.size() < 8 ? std::string() : id.substr(id.size() - 3));
}
