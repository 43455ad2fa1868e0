/*
 * Formats placeholders with rows of the string-format table. Format() first tries the chain of row
 * names in HandleCustomStringFormats(), and falls back to the general FormatValue() if that
 * returns nullopt. Apply() carries out one row, and its result is the input of the next row.
 */
#include "data/text/VtStringFormat.h"

#include <charconv>

#include "core/Hooks.h"
#include "data/store/VtGameDataMgr.h"
#include "engine/base/Utf16.h"
#include "generated/data/DBC_StringFormat.h"
#include "generated/enums/Ref_StringFormat.h"

std::unique_ptr<VtStringFormat> VtStringFormat::m_instance;

namespace {

// Reads a text such as "-1,234.5" as a number.
std::optional<Value> ReadAmount(std::string_view text) {
    // Drops commas before the decimal point and a leading plus, which from_chars doesn't accept.
    // "+1,000" becomes the integer 1000. "-1,234.5" becomes "-1234.5", which the integer parser
    // doesn't read to its end, so it is read as a double.
    std::string digits;
    bool hasPoint = false;
    for (char c : text) {
        if (c == ',' && !hasPoint) continue;
        if (c == '+' && digits.empty()) continue;
        hasPoint |= c == '.';
        digits += c;
    }
    const char* end = digits.data() + digits.size();
    int64_t whole = 0;
    if (auto read = std::from_chars(digits.data(), end, whole); read.ec == std::errc() && read.ptr == end) return whole;
    double number = 0;
    auto read = std::from_chars(digits.data(), end, number, std::chars_format::fixed);
    // from_chars also reads "inf" and "nan", so the number must be checked for being finite.
    if (read.ec != std::errc() || read.ptr != end || !std::isfinite(number)) return std::nullopt;
    return number;
}

}  // namespace

const VtStringFormat* VtStringFormat::Get() {
    // Replaces an empty formatter, because the tables may not have been open when it was made.
    if ((!m_instance || m_instance->mDBCStringFormatDic.empty()) && VtGameDataMgr::IsUsable())
        m_instance = std::make_unique<VtStringFormat>();
    return m_instance.get();
}

VtStringFormat::VtStringFormat() {
    // The keys are views into the rows' Enum strings, so the dictionary must not outlive them.
    // "_NICK" is stored as "NICK".
    for (Row<DBC_StringFormat> row : DBC_StringFormat::GetAll())
        if (row->Enum.starts_with('_')) mDBCStringFormatDic.emplace(std::string_view(row->Enum).substr(1), row);
}

std::string VtStringFormat::Format(std::string_view format, const Value& value) const {
    if (format.empty()) {
        if (value.IsNone()) throw FormatException("A place without a value.");
        return value.ToString();
    }
    try {
        if (std::optional<std::string> text = HandleCustomStringFormats(format, value)) return *text;
        return FormatValue(value, format);
    } catch (const FormatException&) {
        std::throw_with_nested(FormatException("The format of '" + std::string(format) + "' is invalid."));
    }
}

std::optional<std::string> VtStringFormat::HandleCustomStringFormats(std::string_view format,
                                                                     const Value& value) const {
    if (value.IsNone() || !format.starts_with('_')) return std::nullopt;
    std::string text = value.ToString();
    while (!format.empty()) {
        // Each round starts at a "_", removes it and takes the word up to the next one. A word
        // without a row is skipped.
        format.remove_prefix(1);
        const std::string_view word = format.substr(0, format.find('_'));
        format.remove_prefix(word.size());
        const auto row = mDBCStringFormatDic.find(word);
        if (row == mDBCStringFormatDic.end()) continue;
        std::optional<std::string> changed = Apply(*row->second, text);
        if (!changed) return std::nullopt;
        text = std::move(*changed);
    }
    // An empty result counts as not handled, so Format() passes the value on to FormatValue().
    return text.empty() ? std::nullopt : std::optional(text);
}

// Applies a string-format row to a text. Returns nullopt if the row is for numbers and the text isn't a number.
std::optional<std::string> VtStringFormat::Apply(const DBC_StringFormat& row, const std::string& text) {
    if (row.IsJongCheck) {
        const int consonant = IsLastJongCode(text);
        if (consonant < 0) return text;  // only Korean text gets a particle
        return text + (consonant ? row.GetParam1() : row.GetParam0());
    }
    if (row.String_ID == Ref_StringFormat::_NICK) return Hooks::playerName();
    // Relies on the order of the enum: ids from _PM to _ICDCP format amounts, and other ids leave
    // the text unchanged.
    if (row.String_ID < Ref_StringFormat::_PM || row.String_ID > Ref_StringFormat::_ICDCP) return text;
    const std::optional<Value> amount = ReadAmount(text);
    if (!amount) return std::nullopt;
    if (amount->ToDouble() >= 0) return ::Format(row.GetParam0(), *amount);
    // Negative amounts are passed without their sign, -5 as 5, so a minus has to come from the
    // row's own format. Zero uses the other format.
    return ::Format(row.GetParam1(), amount->IsInt() ? Value(-amount->ToInt()) : Value(-amount->ToDouble()));
}

int VtStringFormat::IsLastJongCode(std::string_view text) {
    if (text.empty()) throw FormatException("A particle needs a text before it.");
    const char16_t last = LastUtf16Unit(text);
    // Hangul syllables start at 0xAC00 in groups of 28, ordered by final consonant. 한 is 0xD55C:
    // 10588 % 28 = 4, so it ends in a consonant; 가 gives 0.
    return last < 0xAC00 || last > 0xD7AF ? -1 : (last - 0xAC00) % 28;
}
