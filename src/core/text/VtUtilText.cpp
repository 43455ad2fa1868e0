/*
 * Formats, joins, splits and compares UTF-8 text. Work that depends on whole characters, such as
 * trimming or lowering letters beyond ASCII, converts to UTF-16 and back.
 */
#include "core/text/VtUtilText.h"

#include <locale.h>
#include <wctype.h>

#include "core/text/VtUnicode.h"
#include "engine/base/Utf16.h"

namespace VtUtil {

std::string GetComma(int64_t number) { return Format("{0:#,0.##}", number); }

// The unit is chosen before rounding, so 1048575 bytes give "1024.00 KB". Megabytes are the
// largest unit.
std::string GetMemoryString(uint32_t bytes) {
    constexpr uint32_t kilobyte = 1024, megabyte = 1024 * 1024;
    if (bytes < kilobyte) return std::to_string(bytes) + " B";
    if (bytes < megabyte) return Format("{0:F2} KB", float(bytes) / 1024);
    return Format("{0:F2} MB", float(bytes) / 1024 / 1024);
}

std::string MergeStrings(std::string_view joint, const std::vector<std::string>& parts) {
    size_t length = 0;
    for (const std::string& part : parts) length += part.size() + joint.size();
    std::string text;
    text.reserve(length);
    for (const std::string& part : parts) {
        // Compares addresses, not contents, so a later part equal to the first still gets its
        // separator.
        if (&part != &parts.front()) text += joint;
        text += part;
    }
    return text;
}

std::vector<std::string> GetSplitListByString(std::string_view text, char separator) {
    std::vector<std::string> parts;
    if (text.empty()) return parts;
    // `<=` allows one more round after a final separator: "a," gives "a" and an empty part.
    for (size_t from = 0, end; from <= text.size(); from = end + 1) {
        end = std::min(text.find(separator, from), text.size());
        parts.emplace_back(text.substr(from, end - from));
    }
    return parts;
}

std::string ToLower(std::string_view text) {
    std::string lower(text);
    bool isPlain = true;
    for (char& c : lower) {
        if (c >= 'A' && c <= 'Z') c = char(c + ('a' - 'A'));
        isPlain &= uint8_t(c) < 0x80;
    }
    // Pure ASCII text is finished here and needs neither the locale nor a conversion.
    if (isPlain) return lower;
    static const locale_t everywhere = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
    // Surrogates are skipped because half a pair is not a character, so letters above U+FFFF keep
    // their case. If the locale couldn't be made, only A to Z are lowered.
    std::u16string units = ToUtf16(lower);
    if (everywhere)
        for (char16_t& unit : units)
            if (unit >= 0x80 && (unit < 0xD800 || unit > 0xDFFF)) unit = char16_t(towlower_l(unit, everywhere));
    return ToUtf8(units);
}

static bool IsBlank(char16_t unit) {
    return unit == ' ' || (unit >= 9 && unit <= 13) || unit == 0x85 || unit == 0xA0 || unit == 0x1680 ||
           (unit >= 0x2000 && unit <= 0x200A) || unit == 0x2028 || unit == 0x2029 || unit == 0x202F || unit == 0x205F ||
           unit == 0x3000;
}

std::string Trim(std::string_view text) {
    // Blanks such as U+3000 take several bytes in UTF-8 but a single unit here.
    std::u16string units = ToUtf16(text);
    while (!units.empty() && IsBlank(units.back())) units.pop_back();
    units.erase(units.begin(), std::ranges::find_if_not(units, IsBlank));
    return ToUtf8(units);
}

// An empty `wanted` is found in every text.
bool IsContainStringIgnoreCase(std::string_view text, std::string_view wanted) {
    return ToLower(text).find(ToLower(wanted)) != std::string::npos;
}

// An empty name passes, so callers must check for that themselves. Single Korean letters (jamo),
// spaces and accented letters fail.
bool HasOnlyNameLetters(std::string_view name) {
    return std::ranges::all_of(ToUtf16(name), [](char16_t character) {
        const auto isFrom = [&](int first, int last) { return character >= first && character <= last; };
        return isFrom('A', 'Z') || isFrom('a', 'z') || isFrom('0', '9') ||
               isFrom(VtUnicode::Hangul_Syllables_Start, VtUnicode::Hangul_Syllables_End);
    });
}

}  // namespace VtUtil
