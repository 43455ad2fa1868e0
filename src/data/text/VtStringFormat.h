// The game's own placeholder formats. A placeholder can name words of the string-format table, each after a "_": Korean
// particles that fit the preceding syllable, signed amounts, the player's nickname.
//
//     "{0:_UR} 얻었습니다."     사과를 얻었습니다.  귤을 얻었습니다.
//     "{0:_NICK_EG}"           the nickname, and its particle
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
    // Formats one placeholder. Throws a FormatException if the value is none and no format says what to show, or if the
    // format doesn't suit the value.
    std::string Format(std::string_view format, const Value& value) const;
    // Formats a value by the rows of the string-format table that `format` names, as in "_NICK_EG". None if `format`
    // isn't of this form, or doesn't suit the value.
    std::optional<std::string> HandleCustomStringFormats(std::string_view format, const Value& value) const;
    // The final consonant of the last syllable, from 1 to 27; 0 without one, and -1 when it is not Hangul.
    static int IsLastJongCode(std::string_view text);

private:
    static std::optional<std::string> Apply(const DBC_StringFormat& row, const std::string& text);

    static std::unique_ptr<VtStringFormat> m_instance;
    std::unordered_map<std::string_view, Row<DBC_StringFormat>> mDBCStringFormatDic;  // by name, such as "NICK"
};
