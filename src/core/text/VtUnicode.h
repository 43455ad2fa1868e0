// Decides which Unicode characters are allowed in players' texts.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

// An inclusive range of code points.
struct UnicodeRangeData {
    int32_t min = 0;
    int32_t max = 0;
};

class VtUnicode {
public:
    static constexpr int32_t Basic_Latin_Start = 0x0000, Basic_Latin_End = 0x007F;
    static constexpr int32_t Latin_1_Supplement_Start = 0x0080, Latin_1_Supplement_End = 0x00FF;
    static constexpr int32_t Hangul_Jamo_Start = 0x1100, Hangul_Jamo_End = 0x11FF;
    static constexpr int32_t Hangul_Compatibility_Jamo_Start = 0x3130, Hangul_Compatibility_Jamo_End = 0x318F;
    static constexpr int32_t Hangul_Syllables_Start = 0xAC00, Hangul_Syllables_End = 0xD7AF;
    static constexpr int32_t Hiragana_Start = 0x3040, Hiragana_End = 0x309F;
    static constexpr int32_t Katakana_Start = 0x30A0, Katakana_End = 0x30FF;
    static constexpr int32_t Half_Katakana_Start = 0xFF61, Half_Katakana_End = 0xFF9F;
    static constexpr int32_t CJK_Unified_Ideographs_Start = 0x4E00, CJK_Unified_Ideographs_End = 0x9FD5;
    static constexpr int32_t CJK_Compatibility_Ideographs_Start = 0xF900, CJK_Compatibility_Ideographs_End = 0xFAFF;
    static constexpr int32_t CJK_Unified_Ideographs_Extension_A_Start = 0x3400,
                             CJK_Unified_Ideographs_Extension_A_End = 0x4DBF;
    static constexpr int32_t CJK_Unified_Ideographs_Extension_B_Start = 0x20000,
                             CJK_Unified_Ideographs_Extension_B_End = 0x2A6DF;
    static constexpr int32_t CJK_Unified_Ideographs_Extension_C_Start = 0x2A700,
                             CJK_Unified_Ideographs_Extension_C_End = 0x2B73F;
    static constexpr int32_t CJK_Unified_Ideographs_Extension_D_Start = 0x2B740,
                             CJK_Unified_Ideographs_Extension_D_End = 0x2B81F;
    static constexpr int32_t CJK_Unified_Ideographs_Extension_E_Start = 0x2B820,
                             CJK_Unified_Ideographs_Extension_E_End = 0x2CEAF;
    static constexpr int32_t CJK_Compatibility_Ideographs_Supplement_Start = 0x2F800,
                             CJK_Compatibility_Ideographs_Supplement_End = 0x2FA1F;
    // Ranges that are not allowed by default.
    static constexpr int32_t Hangul_Jamo_Extended_A_Start = 0xA960, Hangul_Jamo_Extended_A_End = 0xA97F;
    static constexpr int32_t Hangul_Jamo_Extended_B_Start = 0xD7B0, Hangul_Jamo_Extended_B_End = 0xD7FF;
    static constexpr int32_t Half_Hangul_Jamo_Start = 0xFFA1, Half_Hangul_Jamo_End = 0xFFDF;
    static constexpr int32_t Miscellaneous_Symbols_Start = 0x2600, Miscellaneous_Symbols_End = 0x26FF;
    static constexpr int32_t CL = 13, LF = 10, TAB = 9;

    // The rules that the whole game uses. They allow Latin, Korean, Japanese and Chinese writing.
    static VtUnicode& Get();

    void AddValidUnicodeRange(int32_t min, int32_t max) { ValidUnicodeRangeList.push_back({min, max}); }
    void AddInvalidUnicode(int32_t code) { InvalidUnicodeList.push_back(code); }
    // Removes all rules. No character is allowed until ranges are added.
    void ClearValidateData();

    bool IsAllowUnicode(int32_t code) const;
    std::string RemoveInvalidUnicode(std::string_view str) const;
    // Removes surrogate pairs (mostly emoji), which the game's fonts and servers don't support. Used by every input
    // field.
    std::string RemoveSurrogatePair(std::string_view str) const;

private:
    std::vector<int32_t> InvalidUnicodeList;
    std::vector<UnicodeRangeData> ValidUnicodeRangeList;
};
