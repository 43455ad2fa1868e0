/*
 * Cuts script lines into words and turns words into numbers, screen sizes and languages. Read
 * decides where words begin and end, and Quote writes quotes and escapes that Read takes off
 * again. The conversions throw a ScriptFailure for a word that doesn't fit, so their callers
 * needn't check the results.
 */
#include "script/ScriptWords.h"

#include "core/text/ReadNumber.h"
#include "engine/base/Format.h"

namespace {

bool IsBlank(char sign) { return sign == ' ' || sign == '\t' || sign == '\r'; }

template <class T>
T ToNumber(std::string_view word) {
    const std::optional<T> number = ReadNumber<T>(word);
    if (!number) throw ScriptFailure(Format("expected a number, found '{0}'", word));
    return *number;
}

}  // namespace

std::vector<std::string> ScriptWords::Read(std::string_view line) {
    std::vector<std::string> words;
    for (size_t at = 0; at < line.size(); ++at) {
        if (IsBlank(line[at])) continue;
        // A # with something directly after it belongs to a word, so "#5" is read as text.
        if (line[at] == '#' && (at + 1 == line.size() || IsBlank(line[at + 1]))) break;
        if (line[at] == '{') {
            words.emplace_back(line.substr(at, line.find_last_not_of(" \t\r") + 1 - at));
            break;
        }
        std::string& word = words.emplace_back();
        bool isQuoted = false;
        // Quotes may also begin inside a word: a"b c" gives the word ab c. The word was added
        // before this loop, so a pair of quotes with nothing between gives an empty word.
        for (; at < line.size() && (isQuoted || !IsBlank(line[at])); ++at) {
            if (line[at] == '"')
                isQuoted = !isQuoted;
            else if (isQuoted && line[at] == '\\' && at + 1 < line.size())
                word += line[++at] == 'n' ? '\n' : line[at];
            else
                word += line[at];
        }
        if (isQuoted) throw ScriptFailure("a text in quotes has no end");
    }
    return words;
}

std::string ScriptWords::Quote(const std::string& word) {
    // An empty word needs quotes too, since Read would otherwise find no word there.
    if (!word.empty() && word.find_first_of(" \t\n\"#{") == word.npos) return word;
    std::string quoted = "\"";
    for (const char sign : word) {
        if (sign == '"' || sign == '\\' || sign == '\n') quoted += '\\';
        quoted += sign == '\n' ? 'n' : sign;
    }
    return quoted + '"';
}

std::vector<std::string_view> ScriptWords::Split(std::string_view text, char separator) {
    std::vector<std::string_view> parts;
    // Includes the end of the text, so "a," gives "a" and an empty part, and an empty text gives
    // one empty part. The parts point into `text` and mustn't outlive it.
    for (size_t from = 0; from <= text.size();) {
        const size_t end = std::min(text.find(separator, from), text.size());
        parts.push_back(text.substr(from, end - from));
        from = end + 1;
    }
    return parts;
}

int32_t ScriptWords::ToInt(std::string_view word) { return ToNumber<int32_t>(word); }

double ScriptWords::ToAmount(std::string_view word) {
    const double amount = ToNumber<double>(word);
    // Negated so that NaN is rejected too.
    if (!(amount >= 0 && amount < 1e9)) throw ScriptFailure(Format("'{0}' is out of range", word));
    return amount;
}

glm::ivec2 ScriptWords::ToScreenSize(std::string_view word) {
    const std::vector<std::string_view> sides = Split(word, 'x');
    const glm::ivec2 size = sides.size() == 2 ? glm::ivec2(ToInt(sides[0]), ToInt(sides[1])) : glm::ivec2(0);
    if (size.x < 1 || size.y < 1) throw ScriptFailure("expected a screen such as 1080x2400");
    return size;
}

VtLanguage::eDefine ScriptWords::ToLanguage(const std::string& word) {
    const auto language = VtLanguage::FromCode(word);
    if (!language) throw ScriptFailure("there is no language " + word);
    return *language;
}
