#include "game/devtools/log/Redact.h"

#include <algorithm>
#include <array>
#include <cctype>

namespace {

constexpr std::string_view Mask = "***";
constexpr size_t TokenLength = 20;  // words of so many letters and digits, mixed, are keys of some kind

// A value is masked when its name has one of these words in it.
constexpr std::array<std::string_view, 22> SecretNames = {
    "token",   "password", "passwd", "secret",  "apikey",   "credential", "cookie",   "auth",
    "session", "mail",     "phone",  "userid",  "playerid", "uuid",       "deviceid", "nickname",
    "birth",   "message",  "chat",   "comment", "content",  "greeting"};

bool IsWordLetter(char letter) {
    return std::isalnum(uint8_t(letter)) || letter == '_' || letter == '-' || letter == '+' || letter == '/' ||
           letter == '=' || letter == '.' || letter == '%' || letter == '@' || uint8_t(letter) >= 0x80;
}

bool IsSecretName(std::string_view name) {
    std::string plain;
    for (const char letter : name)
        if (std::isalnum(uint8_t(letter))) plain += char(std::tolower(uint8_t(letter)));
    return std::ranges::any_of(SecretNames,
                               [&](std::string_view word) { return plain.find(word) != std::string::npos; });
}

bool IsSecretWord(std::string_view word) {
    if (word.find('@') != std::string_view::npos && word.find('.') != std::string_view::npos) return true;
    const auto digits = std::ranges::count_if(word, [](char c) { return std::isdigit(uint8_t(c)); });
    const auto letters = std::ranges::count_if(word, [](char c) { return std::isalpha(uint8_t(c)); });
    return digits >= 3 && letters >= 3 && size_t(digits + letters) >= TokenLength;
}

// Where a value ends that begins here: with its quotes, or before the next separator.
size_t FindValueEnd(std::string_view line, size_t at) {
    if (line[at] == '"') {
        for (++at; at < line.size() && line[at] != '"'; ++at)
            if (line[at] == '\\') ++at;
        return std::min(at + 1, line.size());
    }
    return std::min(line.find_first_of(",;&)}] \n", at), line.size());
}

}  // namespace

std::string Redact(std::string_view line) {
    std::string shown;
    for (size_t at = 0; at < line.size();) {
        size_t end = at;
        while (end < line.size() && IsWordLetter(line[end]) && (line[end] != '=' || end == at)) ++end;
        if (end == at) {
            shown += line[at++];
            continue;
        }
        const std::string_view word = line.substr(at, end - at);
        shown += IsSecretWord(word) ? Mask : word;
        at = end;
        // "name": value, name = value, name=value
        size_t value = line.find_first_not_of("\" ", at);
        if (value == std::string_view::npos || (line[value] != ':' && line[value] != '=') || !IsSecretName(word))
            continue;
        value = line.find_first_not_of(' ', value + 1);
        if (value == std::string_view::npos || line[value] == '{' || line[value] == '[') continue;
        shown += line.substr(at, value - at);
        shown += Mask;
        at = FindValueEnd(line, value);
    }
    return shown;
}
