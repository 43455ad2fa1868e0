// The pack file format: a header, an index of paths and lengths sorted by path, then the files' contents.
#pragma once

#include <algorithm>
#include <cstdint>
#include <string>
#include <string_view>

struct PackFile {
    static constexpr char Head[8] = {'V', 'T', 'P', 'A', 'C', 'K', '0', '1'};
    // The header is followed by the index's length. An index entry is the path's length, the file's length and the
    // path. All numbers are 64-bit little-endian.

    static void PutNumber(std::string& to, uint64_t number) {
        for (int shift = 0; shift < 64; shift += 8) to += char(number >> shift);
    }
    static uint64_t GetNumber(const char* from) {
        uint64_t number = 0;
        for (int i = 7; i >= 0; --i) number = number << 8 | uint8_t(from[i]);
        return number;
    }

    static std::string Lower(std::string_view text) {
        std::string lower(text);
        for (char& c : lower)
            if (c >= 'A' && c <= 'Z') c = char(c + 32);
        return lower;
    }
    static std::string_view LastPart(std::string_view path) { return path.substr(path.rfind('/') + 1); }
    // The two parts of a path: "Wood/Chair" and ".template" for "Wood/Chair.template".
    static std::string_view WithoutEnding(std::string_view path) {
        return path.substr(0, path.size() - Ending(path).size());
    }
    static std::string_view Ending(std::string_view path) {
        const std::string_view last = LastPart(path);
        return last.substr(std::min(last.rfind('.'), last.size()));
    }
};
