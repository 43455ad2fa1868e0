/*
 * Drops spaces, hyphens and apostrophes and raises the first letter of each word; the key is the
 * same tag in lower case.
 */
#include "data/rules/HashTags.h"

#include "core/text/VtUtilText.h"

std::string HashTags::FromName(std::string_view name) {
    std::string tag;
    bool beginsWord = true;
    for (char letter : name) {
        // Skipping before beginsWord changes keeps the "s" in "carpenter's" small.
        if (letter == '\'') continue;
        const bool isGap = letter == ' ' || letter == '-';
        if (beginsWord && letter >= 'a' && letter <= 'z') letter += 'A' - 'a';
        if (!isGap) tag += letter;
        beginsWord = isGap;
    }
    return tag;
}

std::string HashTags::GetKey(std::string_view tag) { return VtUtil::ToLower(FromName(tag)); }
