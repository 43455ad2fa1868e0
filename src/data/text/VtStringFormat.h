// Adds the game's own placeholder formats: Korean particles, signed amounts and the player's nickname. Each "_" in a
// placeholder begins the name of a row in the string-format table.
//
//     "{0:_UR} 얻었습니다."     adds the particle 를 after a vowel, 을 after a consonant
//     "{0:_NICK_EG}"           the nickname with the particle 가 or 이
//
// VtString uses this class as soon as the tables can be read.
#pragma once

#include "data/store/Row.h"
#include "engine/base/Format.h"

struct DBC_StringFormat;

class VtStringFormat {
public:
    // The shared formatter; null before the tables can be read.
    static const VtStringFormat* Get();
    // Discards the formatter, so that the next one is built from the newly loaded rows.
    static void Clear() { m_instance.reset(); }

    VtStringFormat();
    // Formats one placeholder. Throws a FormatException if `format` doesn't suit `value`.
    std::string Format(std::string_view format, const Value& value) const;
    // Applies rows of the string-format table to a value. `format` names the rows: "_NICK_EG" applies NICK, then EG.
    // Returns nullopt if `format` doesn't begin with "_" or doesn't suit the value.
    std::optional<std::string> HandleCustomStringFormats(std::string_view format, const Value& value) const;
    // The last syllable's final consonant as a number from 1 to 27; 0 if the syllable ends in a vowel, -1 if it isn't
    // Korean.
    static int IsLastJongCode(std::string_view text);

private:
    static std::optional<std::string> Apply(const DBC_StringFormat& row, const std::string& text);

    static std::unique_ptr<VtStringFormat> m_instance;
    std::unordered_map<std::string_view, Row<DBC_StringFormat>> mDBCStringFormatDic;  // by name, such as "NICK"
};
