#include "game/devtools/log/Redact.h"

#include <algorithm>
#include <array>
#include <cctype>

#include "engine/base/Utf16.h"

namespace {

constexpr std::string_view Mask = "***";
constexpr size_t LongestLine = 4000;  // letters
constexpr size_t TokenLength = 20;    // a mix of letters and digits is masked as a key if it is at least this long
constexpr size_t PlayerIdDigits = 7;

// A value is masked when its name has one of these words in it.
constexpr std::array<std::string_view, 32> SecretNames = {
    "token",    "password", "passwd",  "secret",   "apikey",   "credential", "cookie",   "auth",
    "session",  "mail",     "phone",   "userid",   "playerid", "uuid",       "deviceid", "friendid",
    "guestid",  "ownerid",  "hostid",  "senderid", "authorid", "memberid",   "buyerid",  "sellerid",
    "nickname", "birth",    "message", "chat",     "comment",  "content",    "greeting", "todayword"};

bool IsDigit(char letter) { return std::isdigit(uint8_t(letter)); }
bool IsWordLetter(char letter) {
    return std::isalnum(uint8_t(letter)) || std::string_view("_-+/.%@").find(letter) != std::string_view::npos ||
           uint8_t(letter) >= 0x80;
}

// Whether values of this name are masked. "value" is the JSON mapper's name for text that it can't read.
bool IsSecretName(std::string_view name) {
    std::string plain;
    for (const char letter : name)
        if (std::isalnum(uint8_t(letter))) plain += char(std::tolower(uint8_t(letter)));
    return plain == "value" || std::ranges::any_of(SecretNames, [&](std::string_view word) {
               return plain.find(word) != std::string::npos;
           });
}

// Whether a word contains a long run of mixed letters and digits, as keys do.
bool IsKey(std::string_view word) {
    while (!word.empty()) {
        const size_t end = std::min(word.find_first_of("_./"), word.size());
        const std::string_view run = word.substr(0, end);
        const auto digits = std::ranges::count_if(run, IsDigit);
        const auto letters = std::ranges::count_if(run, [](char c) { return std::isalpha(uint8_t(c)); });
        if (digits >= 3 && letters >= 3 && size_t(digits + letters) >= TokenLength) return true;
        word.remove_prefix(std::min(end + 1, word.size()));
    }
    return false;
}

// Whether a word is a player's id, such as 1000003.orrin, or a path that ends in one.
bool IsPlayerId(std::string_view word) {
    word.remove_prefix(word.rfind('/') + 1);
    const size_t dot = word.find('.');
    return dot != std::string_view::npos && dot >= PlayerIdDigits && dot + 1 < word.size() &&
           std::ranges::all_of(word.substr(0, dot), IsDigit) && std::isalpha(uint8_t(word[dot + 1]));
}

bool IsSecretWord(std::string_view word) {
    const bool isMail = word.find('@') != std::string_view::npos && word.find('.') != std::string_view::npos;
    return isMail || IsKey(word) || IsPlayerId(word);
}

size_t FindQuoteEnd(std::string_view line, size_t at) {
    for (++at; at < line.size() && line[at] != '"'; ++at)
        if (line[at] == '\\') ++at;
    return std::min(at + 1, line.size());
}

// Whether a value is a fraction below 1, such as a task's time of 0.25 seconds. Fractions are never secret.
bool IsFraction(std::string_view value) {
    return value.starts_with("0.") && std::ranges::all_of(value.substr(2), IsDigit);
}

// Copies a line, with asterisks in place of its secrets.
class Redaction {
public:
    explicit Redaction(std::string_view text)
        : line(text), isJson(text.find("\":") != text.npos || text.find("\" :") != text.npos) {}

    std::string Run() {
        while (at < line.size()) {
            const size_t end = FindPartEnd();
            const std::string_view part = line.substr(at, end - at);
            const size_t sign = std::min(line.find_first_not_of(' ', end), line.size());
            const bool isName = IsName(part, line.substr(sign, 2));
            // In JSON, all quoted texts except property names are masked.
            shown += (isJson && part[0] == '"' && !isName) || IsSecretWord(part) ? Mask : part;
            at = end;
            if (isName && IsSecretName(part)) MaskValue(sign + 1);
        }
        return std::move(shown);
    }

private:
    // Returns the end of the part that begins here: a word, a quoted text or a single character.
    size_t FindPartEnd() const {
        if (isJson && line[at] == '"') return FindQuoteEnd(line, at);
        size_t end = at;
        while (end < line.size() && IsWordLetter(line[end])) ++end;
        return std::max(end, at + 1);
    }
    // Whether a part is the name of a value, judging by the sign after it. Returns false for names of classes and
    // functions, as in "VtFriend.Comment: it failed" or "VtFriend::Comment".
    static bool IsName(std::string_view part, std::string_view sign) {
        return sign.starts_with('=') || (sign.starts_with(':') && sign != "::" && part.find('.') == part.npos);
    }
    void MaskValue(size_t afterSign) {
        const size_t value = line.find_first_not_of(' ', afterSign);
        if (value == line.npos || line[value] == '{' || line[value] == '[') return;
        const size_t end = FindValueEnd(value);
        if (IsFraction(line.substr(value, end - value))) return;
        shown += line.substr(at, value - at);
        shown += Mask;
        at = end;
    }
    // In "name=value", the value is a single word. In "name = value", with spaces, the value goes on until the next
    // name.
    size_t FindValueEnd(size_t value) const {
        if (line[value] == '"') return FindQuoteEnd(line, value);
        if (isJson || line[value - 1] != ' ') return std::min(line.find_first_of(",;&)}] \n", value), line.size());
        const size_t next = line.find(" = ", value), comma = line.rfind(',', next);
        if (next != line.npos && comma != line.npos && comma >= value) return comma;
        return std::min(line.find(" ]", value), line.size());
    }

    std::string_view line;
    bool isJson;
    size_t at = 0;
    std::string shown;
};

}  // namespace

std::string Redact(std::string_view line) { return Redaction(Utf16Prefix(line, LongestLine)).Run(); }
