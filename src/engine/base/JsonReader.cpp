/*
 * Turns JSON text into tokens, one per call of Read, and builds Value trees from them. Read skips
 * blanks, uses expect, depth and inObject to decide what may come next, and picks a method by the
 * first character. That method moves at past what it read and leaves the result in token with
 * text, whole or fraction, from which GetValue takes it. Errors leave through the Fail methods as
 * a JsonException with a position. ReadJsonValue drives Read recursively, and ParseJson starts it
 * for a whole text.
 */
#include <charconv>

#include "engine/base/EightBytes.h"
#include "engine/base/Json.h"
#include "engine/base/Utf16.h"

using namespace eightBytes;

namespace {

// Finds the closing quote or a backslash, whichever comes first.
const char* FindQuote(const char* at, const char* end, char quote) {
    const uint64_t quotes = ones * uint8_t(quote), slashes = ones * uint8_t('\\');
    for (; end - at >= 8; at += 8) {
        uint64_t word = Load(at);
        // Only the lowest flag counts: it marks the first match, and its bit index divided by 8 is
        // the byte offset, so a flag in bit 23 means at + 2.
        if (uint64_t hits = Zeros(word ^ quotes) | Zeros(word ^ slashes)) return at + std::countr_zero(hits) / 8;
    }
    while (at != end && *at != quote && *at != '\\') ++at;
    return at;
}

bool IsDigit(char c) { return uint8_t(c - '0') < 10; }

bool CanFollowNumber(char c) {
    return c == ',' || c == '}' || c == ']' || c == ' ' || c == '\n' || c == '\r' || c == '\t' || c == '/' || c == ':';
}

constexpr double powersOfTen[] = {1e0,  1e1,  1e2,  1e3,  1e4,  1e5,  1e6,  1e7,  1e8,  1e9,  1e10, 1e11,
                                  1e12, 1e13, 1e14, 1e15, 1e16, 1e17, 1e18, 1e19, 1e20, 1e21, 1e22};

}  // namespace

// Returns false only at the end of the text outside of any container; inside one, the end leads to
// FailEnd. The first switch handles closing brackets and names, the second one reads a value.
bool JsonReader::Read() {
    char c = SkipBlanks();
    switch (expect) {
        case Expect::Value:
            if (at == end && depth == 0) {
                token = JsonToken::None;
                return false;
            }
            break;
        // A closing bracket is accepted before the first element or after an element, but not
        // after a comma, so [] passes and [1,] fails in the second switch.
        case Expect::FirstElement:
            if (c == ']') return Close(JsonToken::ArrayEnd), true;
            break;
        case Expect::ElementEnd:
            if (c == ']') return Close(JsonToken::ArrayEnd), true;
            if (c != ',') FailToken();
            ++at;
            c = SkipBlanks();
            break;
        case Expect::FirstName:
            if (c == '}') return Close(JsonToken::ObjectEnd), true;
            return ReadName(c), true;
        case Expect::MemberEnd:
            if (c == '}') return Close(JsonToken::ObjectEnd), true;
            if (c != ',') FailToken();
            ++at;
            return ReadName(SkipBlanks()), true;
    }

    tokenStart = at;
    // Set before the value is read, because Open must be able to overwrite it with FirstName or
    // FirstElement.
    expect = depth == 0 ? Expect::Value : inObject[size_t(depth)] ? Expect::MemberEnd : Expect::ElementEnd;
    switch (c) {
        case '"':
            ReadText(c);
            break;
        case '{':
            Open(JsonToken::ObjectStart, Expect::FirstName);
            break;
        case '[':
            Open(JsonToken::ArrayStart, Expect::FirstElement);
            break;
        case 't':
            ReadWord("true");
            token = JsonToken::Boolean;
            whole = 1;
            break;
        case 'f':
            ReadWord("false");
            token = JsonToken::Boolean;
            whole = 0;
            break;
        case 'n':
            ReadWord("null");
            token = JsonToken::Null;
            break;
        case '\'':
            if (!AllowSingleQuotedStrings) FailCharacter();
            ReadText(c);
            break;
        default:
            if (!IsDigit(c) && c != '-') FailToken();
            ReadNumber();
    }
    return true;
}

// Skips blanks and comments. Returns the character after them, or 0 at the end of the text.
char JsonReader::SkipBlanks() {
    for (; at != end; ++at) {
        char c = *at;
        if (c == '/') {
            SkipComment();
            continue;
        }
        if (c != ' ' && c != '\n' && c != '\r' && c != '\t') return c;
    }
    return 0;
}

// Skips a comment, and leaves the reader on the comment's last character.
void JsonReader::SkipComment() {
    if (!AllowComments) FailCharacter();
    ++at;
    std::string_view rest(at, size_t(end - at));
    if (rest.starts_with('/')) {
        size_t line = rest.find('\n');
        at = line == rest.npos ? end - 1 : at + line;
    } else if (rest.starts_with('*')) {
        size_t close = rest.find("*/", 1);
        if (close == rest.npos) FailEnd();
        at += close + 1;
    } else {
        FailCharacter();
    }
}

void JsonReader::Open(JsonToken start, Expect next) {
    // Checked before depth grows, which also bounds the recursion in ReadJsonValue.
    if (depth == maxJsonDepth) throw JsonException("Max allowed object depth reached while reading", GetPosition());
    inObject[size_t(++depth)] = start == JsonToken::ObjectStart;
    expect = next;
    token = start;
    ++at;
}

void JsonReader::Close(JsonToken close) {
    --depth;
    expect = depth == 0 ? Expect::Value : inObject[size_t(depth)] ? Expect::MemberEnd : Expect::ElementEnd;
    token = close;
    ++at;
}

void JsonReader::ReadName(char quote) {
    if (quote != '"' && (quote != '\'' || !AllowSingleQuotedStrings)) FailToken();
    ReadText(quote);
    if (at == end || *at != ':') {
        if (SkipBlanks() != ':') FailToken();
    }
    ++at;
    // Must come after ReadText, which sets token to String.
    token = JsonToken::PropertyName;
    expect = Expect::Value;
}

// Expects at on the opening quote and leaves it behind the closing one. Without escapes, text is a
// view into the input; with them, it views unescaped, which the next escaped text overwrites.
void JsonReader::ReadText(char quote) {
    const char* from = ++at;
    at = FindQuote(at, end, quote);
    if (at == end) FailEnd();
    if (*at == '\\') {
        ReadEscapedText(from, quote);
    } else {
        text = {from, size_t(at - from)};
    }
    ++at;
    token = JsonToken::String;
}

void JsonReader::ReadEscapedText(const char* from, char quote) {
    unescaped.assign(from, at);
    while (*at == '\\') {
        if (++at == end) FailEnd();
        char c = *at;
        switch (c) {
            case '"':
            case '\'':
            case '\\':
            case '/':
                unescaped += c;
                break;
            case 'b':
                unescaped += '\b';
                break;
            case 'f':
                unescaped += '\f';
                break;
            case 'n':
                unescaped += '\n';
                break;
            case 'r':
                unescaped += '\r';
                break;
            case 't':
                unescaped += '\t';
                break;
            case 'u': {
                uint32_t code = ReadHex();
                // at is on the last hex digit, so a second escape needs a backslash and a u in the
                // next two places; the length test keeps both inside the text.
                if (code >= 0xD800 && code < 0xDC00 && end - at > 2 && at[1] == '\\' && at[2] == 'u') {
                    const char* single = at;
                    at += 2;
                    uint32_t low = ReadHex();
                    if (low >= 0xDC00 && low < 0xE000) {
                        // Each half carries ten bits: D83D and DE00 give 0x10000 + (0x3D << 10) +
                        // 0x200 = 0x1F600.
                        code = 0x10000 + ((code - 0xD800) << 10) + (low - 0xDC00);
                    } else {
                        // The second escape isn't a low half, so at goes back and the loop reads
                        // that escape again by itself. D800 followed by 0041 thus gives U+FFFD and
                        // A.
                        at = single;
                    }
                }
                // A lone surrogate is replaced, so that code that draws or stores texts needn't handle one.
                AppendUtf8(unescaped, code >= 0xD800 && code < 0xE000 ? 0xFFFD : code);
                break;
            }
            default:
                FailCharacter();
        }
        from = ++at;
        at = FindQuote(at, end, quote);
        if (at == end) FailEnd();
        unescaped.append(from, at);
    }
    text = unescaped;
}

// Reads the four digits after the current character. The last of them becomes the current character.
uint32_t JsonReader::ReadHex() {
    uint32_t code = 0;
    for (int i = 0; i < 4; ++i) {
        if (++at == end) FailEnd();
        char c = *at, letter = char(c | 0x20);
        if (!IsDigit(c) && (letter < 'a' || letter > 'f')) FailCharacter();
        code = code * 16 + uint32_t(IsDigit(c) ? c - '0' : letter - 'a' + 10);
    }
    return code;
}

// Collects the digits before and after the point in one integer and tracks the power of ten
// separately: 12.5 becomes number 125, count 3 and exponent -1. A point or an exponent makes the
// token a Double, even for 1e2.
void JsonReader::ReadNumber() {
    const char *const start = at, *const stop = end;
    const char* p = start;
    const bool negative = *p == '-';
    if (negative) ++p;
    uint64_t number = 0;
    auto readDigits = [&] {
        const char* first = p;
        while (p != stop && IsDigit(*p)) number = number * 10 + uint64_t(*p++ - '0');
        if (p != first) return p - first;
        at = p;
        p == stop ? FailEnd() : FailCharacter();
    };
    const char* digits = p;
    int64_t count = readDigits();
    // A leading zero must stand alone: 0 and 0.5 pass, 01 fails at the character after the zero.
    if (*digits == '0' && count > 1) {
        at = digits + 1;
        FailCharacter();
    }

    int64_t exponent = 0;
    bool isWhole = true;
    if (p != stop && *p == '.') {
        isWhole = false;
        ++p;
        exponent = -readDigits();
        count -= exponent;
    }
    if (p != stop && (*p | 0x20) == 'e') {
        isWhole = false;
        ++p;
        const bool down = p != stop && *p == '-';
        if (p != stop && (*p == '-' || *p == '+')) ++p;
        // readDigits adds to number, so the digits read so far are set aside while the exponent is
        // read.
        const uint64_t mantissa = std::exchange(number, 0);
        // Up to nine digits fit easily. Longer exponents are replaced by a billion, as number
        // might have wrapped.
        const int64_t shift = readDigits() < 10 ? int64_t(number) : 1'000'000'000;
        exponent += down ? -shift : shift;
        number = mantissa;
    }
    at = p;
    if (p != stop && !CanFollowNumber(*p)) FailCharacter();

    if (isWhole) {
        constexpr uint64_t limit = uint64_t(1) << 63;
        // Any 19 digits fit in 64 unsigned bits, while 20 may wrap, so the digit count is tested
        // too. The bound is 2^63 for negative numbers and 2^63 - 1 for others.
        if (count > 19 || number > limit - !negative)
            throw JsonException("A number in input string is too large", size_t(start - begin));
        // Negating as unsigned avoids overflow for -2^63, which has no positive counterpart in
        // int64_t.
        whole = negative ? int64_t(0 - number) : int64_t(number);
        token = whole == int32_t(whole) ? JsonToken::Int : JsonToken::Long;
        return;
    }
    token = JsonToken::Double;
    // Within these limits, a double holds the digits and the power of ten exactly, so the result is rounded only once.
    if (count < 16 && exponent >= -22 && exponent <= 22) {
        fraction = exponent < 0 ? double(number) / powersOfTen[-exponent] : double(number) * powersOfTen[exponent];
        if (negative) fraction = -fraction;
        return;
    }
    auto result = std::from_chars(start, p, fraction);
    if (result.ec == std::errc::result_out_of_range) {
        // The error code is the same for too large and too small, so the magnitude decides: 1e400
        // gives 401 and throws, 1e-400 gives -399 and becomes zero.
        if (exponent + count > 0) throw JsonException("A number in input string is too large", size_t(start - begin));
        fraction = negative ? -0.0 : 0.0;
    }
}

void JsonReader::ReadWord(std::string_view word) {
    for (char c : word) {
        if (at == end) FailEnd();
        if (*at != c) FailCharacter();
        ++at;
    }
}

void JsonReader::FailCharacter() {
    if (at == end) FailEnd();
    std::string_view rest(at, size_t(end - at));
    std::string character;
    AppendUtf8(character, TakeCharacter(rest));
    throw JsonException("Invalid character '" + character + "' in input string", GetPosition());
}

// Throws an exception about the invalid character or misplaced token at the current position.
void JsonReader::FailToken() {
    if (at == end) FailEnd();
    char c = *at;
    std::string symbol(1, c);
    if (IsDigit(c) || c == '-') symbol = "Number";
    if (c == 't') symbol = "True";
    if (c == 'f') symbol = "False";
    if (c == 'n') symbol = "Null";
    // Characters that can't start a token are reported as invalid instead of misplaced. The test
    // for 0 is needed because strchr also finds the terminating zero.
    if (symbol.size() == 1 && (c == 0 || !std::strchr("{}[],:\"'", c) || (c == '\'' && !AllowSingleQuotedStrings)))
        FailCharacter();
    throw JsonException("Invalid token '" + symbol + "' in input string", GetPosition());
}

void JsonReader::FailEnd() { throw JsonException("Input doesn't evaluate to proper JSON text", size_t(end - begin)); }

Value JsonReader::GetValue() const {
    switch (token) {
        case JsonToken::Int:
        case JsonToken::Long:
            return whole;
        case JsonToken::Double:
            return fraction;
        case JsonToken::Boolean:
            return whole != 0;
        case JsonToken::String:
            return text;
        default:
            return {};
    }
}

std::string_view JsonReader::Skip() {
    if (token == JsonToken::PropertyName) Read();
    const char* start = tokenStart;
    // depth already counts the container that has just opened, so the loop runs until it is one
    // less. start was saved because the reads change tokenStart.
    if (token == JsonToken::ObjectStart || token == JsonToken::ArrayStart)
        for (int outside = depth - 1; depth != outside;) Read();
    return {start, size_t(at - start)};
}

// Expects the reader on the value's first token and leaves it on the last one, so the loops here
// can continue with the next element or name.
Value ReadJsonValue(JsonReader& reader) {
    if (reader.GetToken() == JsonToken::ArrayStart) {
        Value list = Value::EmptyList();
        Value::Items& items = list.MakeItems();
        while (reader.Read() && reader.GetToken() != JsonToken::ArrayEnd) items.push_back(ReadJsonValue(reader));
        return list;
    }
    if (reader.GetToken() == JsonToken::ObjectStart) {
        Value map = Value::EmptyMap();
        Value::Members& members = map.MakeMembers();
        while (reader.Read() && reader.GetToken() != JsonToken::ObjectEnd) {
            // The name is copied before the next Read replaces text. A repeated name finds the
            // existing entry, so the last value wins.
            Value& member = members[std::string(reader.GetText())];
            reader.Read();
            member = ReadJsonValue(reader);
        }
        return map;
    }
    return reader.GetValue();
}

// A text with nothing but blanks and comments gives a default Value.
Value ParseJson(std::string_view text) {
    JsonReader reader(text);
    return reader.Read() ? ReadJsonValue(reader) : Value();
}
