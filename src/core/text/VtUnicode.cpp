/*
 * Filters text by code point. One shared rule object starts with a default list of allowed ranges,
 * and callers can extend or clear its lists. A character passes if it lies in an allowed range and
 * isn't listed as invalid.
 */
#include "core/text/VtUnicode.h"

#include "engine/base/Utf16.h"

VtUnicode& VtUnicode::Get() {
    // Built on the first call and never deleted, so it stays usable while other static objects are
    // destroyed.
    static VtUnicode* rules = [] {
        auto* made = new VtUnicode;
        made->ValidUnicodeRangeList = {
            {Basic_Latin_Start, Basic_Latin_End},
            {Latin_1_Supplement_Start, Latin_1_Supplement_End},
            {Hangul_Jamo_Start, Hangul_Jamo_End},
            {Hangul_Compatibility_Jamo_Start, Hangul_Compatibility_Jamo_End},
            {Hangul_Syllables_Start, Hangul_Syllables_End},
            {Hiragana_Start, Hiragana_End},
            {Katakana_Start, Katakana_End},
            {Half_Katakana_Start, Half_Katakana_End},
            {CJK_Unified_Ideographs_Start, CJK_Unified_Ideographs_End},
            {CJK_Compatibility_Ideographs_Start, CJK_Compatibility_Ideographs_End},
            {CJK_Unified_Ideographs_Extension_A_Start, CJK_Unified_Ideographs_Extension_A_End},
            {CJK_Unified_Ideographs_Extension_B_Start, CJK_Unified_Ideographs_Extension_B_End},
            {CJK_Unified_Ideographs_Extension_C_Start, CJK_Unified_Ideographs_Extension_C_End},
            {CJK_Unified_Ideographs_Extension_D_Start, CJK_Unified_Ideographs_Extension_D_End},
            {CJK_Unified_Ideographs_Extension_E_Start, CJK_Unified_Ideographs_Extension_E_End},
            {CJK_Compatibility_Ideographs_Supplement_Start, CJK_Compatibility_Ideographs_Supplement_End}};
        return made;
    }();
    return *rules;
}

// On the shared object, this affects every user of Get(), and the defaults don't come back by
// themselves.
void VtUnicode::ClearValidateData() {
    InvalidUnicodeList.clear();
    ValidUnicodeRangeList.clear();
}

bool VtUnicode::IsAllowUnicode(int32_t code) const {
    // The list of single characters comes first, so it overrides any range that contains them.
    if (std::find(InvalidUnicodeList.begin(), InvalidUnicodeList.end(), code) != InvalidUnicodeList.end()) return false;
    return std::any_of(ValidUnicodeRangeList.begin(), ValidUnicodeRangeList.end(),
                       [&](const UnicodeRangeData& range) { return code >= range.min && code <= range.max; });
}

std::string VtUnicode::RemoveInvalidUnicode(std::string_view str) const {
    std::string allowed;
    std::u16string units = ToUtf16(str);
    for (size_t i = 0; i < units.size(); ++i) {
        int32_t code = units[i];
        bool isPair =
            code >= 0xD800 && code < 0xDC00 && i + 1 < units.size() && units[i + 1] >= 0xDC00 && units[i + 1] < 0xE000;
        // Joins two units into one code point and steps over the second. 0xD83D 0xDE00 gives
        // 0x10000 + 0xF400 + 0x200 = 0x1F600, which no default range contains. An unpaired half
        // keeps its own value and is outside the default ranges too.
        if (isPair) code = 0x10000 + ((code - 0xD800) << 10) + (units[++i] - 0xDC00);
        if (IsAllowUnicode(code)) AppendUtf8(allowed, char32_t(code));
    }
    return allowed;
}

// Doesn't consult the lists. A character such as U+20000, which the default ranges allow, is
// removed here.
std::string VtUnicode::RemoveSurrogatePair(std::string_view str) const { return RemoveSurrogatePairs(str); }
