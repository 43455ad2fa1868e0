/*
 * Writes JSON text into a growing character buffer, value by value. A value passes BeforeValue,
 * which checks the order of calls if Validate is set and adds commas and line breaks, and then
 * AfterValue. context describes the innermost open container and outer holds the ones around it;
 * Open and Close move between them. In an object, a name has to be written before each value.
 * Characters are stored directly through at, so room must be reserved first, and Grow may move the
 * buffer.
 */
#include <charconv>
#include <cmath>

#include "engine/base/Digits.h"
#include "engine/base/EightBytes.h"
#include "engine/base/Json.h"

using namespace eightBytes;

namespace {

// Marks the bytes that must be escaped in a JSON string.
uint64_t Specials(uint64_t word) {
    // Bytes from 0x80 up stay unmarked, so UTF-8 passes through. A borrow in the subtraction can
    // wrongly mark a blank after a control character, but Quote uses only the lowest mark, which
    // is right.
    return Zeros(word ^ ones * uint8_t('"')) | Zeros(word ^ ones * uint8_t('\\')) |
           ((word - ones * 0x20) & ~word & tops);
}

// Loads fewer than eight bytes; blanks fill the rest.
uint64_t LoadTail(const char* from, size_t count) {
    uint64_t word = count ? ones * ' ' << count * 8 : ones * ' ';
    if (count >= 4) {
        uint32_t head, tail;
        std::memcpy(&head, from, 4);
        std::memcpy(&tail, from + count - 4, 4);
        // The two loads overlap: for six bytes, tail holds bytes 2 to 5 and is shifted by 16 bits.
        // Shared bytes are equal, so OR leaves them unchanged.
        return word | head | uint64_t(tail) << (count - 4) * 8;
    }
    for (size_t i = 0; i < count; ++i) word |= uint64_t(uint8_t(from[i])) << i * 8;
    return word;
}

}  // namespace

void JsonWriter::Release::operator()(char* memory) const { std::free(memory); }

void JsonWriter::Grow(size_t more) {
    const size_t used = size_t(at - buffer.get()), size = std::max<size_t>(used + more, used * 2 + 256);
    char* grown = static_cast<char*>(std::realloc(buffer.get(), size));
    // If realloc fails, buffer still owns the old block. If it succeeds, the old block is already
    // gone, so buffer gives it up without freeing it.
    if (!grown) throw std::bad_alloc();
    (void)buffer.release();
    buffer.reset(grown);
    at = grown + used;
    limit = grown + size;
}

inline void JsonWriter::BeforeValue(const char* misplaced) {
    if (Validate) {
        if (complete) throw JsonException("A complete JSON symbol has already been written");
        if (context.InObject && !context.ExpectingValue) throw JsonException(misplaced);
    }
    Reserve(48);
    if (context.InArray) {
        if (context.Count++ > 0) *at++ = ',';
        if (PrettyPrint) NewLine();
    }
    context.ExpectingValue = false;
}

void JsonWriter::NewLine() {
    const size_t blanks = outer.size() * size_t(IndentValue);
    // The extra 48 bytes renew the room that BeforeValue reserved, which the indentation may use
    // up.
    Reserve(blanks + 48);
    *at++ = '\n';
    at = std::fill_n(at, blanks, ' ');
}

void JsonWriter::Open(char bracket) {
    // Runs in the outer context, where the comma and the count belong, so it must come before
    // context is replaced.
    BeforeValue("Expected a property");
    *at++ = bracket;
    outer.push_back(context);
    context = Context{.InArray = bracket == '[', .InObject = bracket == '{'};
}

void JsonWriter::Close(char bracket) {
    if (complete && Validate) throw JsonException("A complete JSON symbol has already been written");
    // Checked even without Validate, since outer.back() needs an entry. An object can't close
    // while a name waits for its value.
    if (outer.empty() || (bracket == ']' ? !context.InArray : !context.InObject || context.ExpectingValue))
        throw JsonException(bracket == ']' ? "Can't close an array here" : "Can't close an object here");
    const bool filled = context.Count > 0;
    context = outer.back();
    outer.pop_back();
    // The level is already popped, so the bracket is indented like the line that opened it; empty
    // containers stay on one line.
    if (PrettyPrint && filled) NewLine();
    Reserve(1);
    *at++ = bracket;
    AfterValue();
}

void JsonWriter::WriteArrayStart() { Open('['); }
void JsonWriter::WriteArrayEnd() { Close(']'); }
void JsonWriter::WriteObjectStart() { Open('{'); }
void JsonWriter::WriteObjectEnd() { Close('}'); }

// Writes a text in quotes. It copies up to eight characters at a time and stops at each character that must be escaped.
inline void JsonWriter::Quote(std::string_view value) {
    Reserve(value.size() + 16);
    const char *from = value.data(), *const end = from + value.size();
    *at++ = '"';
    while (from != end) {
        const size_t count = std::min<size_t>(size_t(end - from), 8);
        const uint64_t word = count == 8 ? Load(from) : LoadTail(from, count);
        const uint64_t specials = Specials(word);
        // For ab"c the lowest mark is bit 23, so plain is 2. The copy below still stores eight
        // bytes, and later writes cover the surplus; the reserved room allows for it.
        const size_t plain = specials ? size_t(std::countr_zero(specials)) / 8 : count;
        std::memcpy(at, &word, 8);
        at += plain;
        from += plain;
        if (!specials) continue;
        const char c = *from++;
        Reserve(size_t(end - from) + 24);
        *at++ = '\\';
        switch (c) {
            case '"':
            case '\\':
                *at++ = c;
                break;
            case '\b':
                *at++ = 'b';
                break;
            case '\t':
                *at++ = 't';
                break;
            case '\n':
                *at++ = 'n';
                break;
            case '\f':
                *at++ = 'f';
                break;
            case '\r':
                *at++ = 'r';
                break;
            default:
                at = std::copy_n("u00", 3, at);
                *at++ = char('0' + (c >> 4));
                *at++ = "0123456789abcdef"[c & 15];
        }
    }
    *at++ = '"';
}

void JsonWriter::WritePropertyName(std::string_view name) {
    if (Validate) {
        if (complete) throw JsonException("A complete JSON symbol has already been written");
        if (!context.InObject || context.ExpectingValue) throw JsonException("Can't add a property here");
    }
    Reserve(48);
    if (context.Count++ > 0) *at++ = ',';
    if (PrettyPrint) NewLine();
    Quote(name);
    if (PrettyPrint) {
        // Pads to the longest name so far in this object, so that colons line up from there on: id
        // after name gets two blanks.
        context.Padding = std::max(context.Padding, int(name.size()));
        const size_t blanks = size_t(context.Padding) - name.size();
        Reserve(blanks + 2);
        at = std::fill_n(at, blanks, ' ');
    }
    *at++ = ':';
    if (PrettyPrint) *at++ = ' ';
    context.ExpectingValue = true;
}

void JsonWriter::WriteMemberName(std::string_view quoted) {
    // The short way below copies a name that is already quoted. This one strips both quotes and
    // the colon, so "hp": becomes hp, and leaves layout and checks to WritePropertyName.
    if (PrettyPrint || !context.InObject || context.ExpectingValue)
        return WritePropertyName(quoted.substr(1, quoted.size() - 3));
    Reserve(quoted.size() + 1);
    if (context.Count++ > 0) *at++ = ',';
    std::memcpy(at, quoted.data(), quoted.size());
    at += quoted.size();
    context.ExpectingValue = true;
}

// The text goes in unescaped and unchecked, so the caller must pass one valid JSON value.
void JsonWriter::WriteRaw(std::string_view json) {
    BeforeValue("Can't add a value here");
    Reserve(json.size());
    at = std::copy(json.begin(), json.end(), at);
    AfterValue();
}

void JsonWriter::Write(std::string_view value) {
    BeforeValue("Can't add a value here");
    Quote(value);
    AfterValue();
}

void JsonWriter::Write(int64_t value) {
    BeforeValue("Can't add a value here");
    at = std::to_chars(at, at + 24, value).ptr;
    AfterValue();
}

void JsonWriter::Write(uint64_t value) {
    BeforeValue("Can't add a value here");
    at = std::to_chars(at, at + 24, value).ptr;
    AfterValue();
}

void JsonWriter::Write(bool value) { WriteRaw(value ? "true" : "false"); }
void JsonWriter::WriteNull() { WriteRaw("null"); }

namespace {

// Appends ".0" to a whole number, so that it reads back as a double.
char* AddFraction(const char* from, char* end) {
    // JsonReader reads a number with a point or an exponent as a double, so 1e+20 can stay while 5
    // becomes 5.0.
    if (std::any_of(from, static_cast<const char*>(end), [](char c) { return c == '.' || (c | 0x20) == 'e'; }))
        return end;
    return std::copy_n(".0", 2, end);
}

template <class Number>
std::string_view PutExact(char* text, size_t size, Number value) {
    return {text, AddFraction(text, std::to_chars(text, text + size, value).ptr)};
}

}  // namespace

// Writes a number. JSON has no form for NaN and infinity, so they become null.
void JsonWriter::Write(float value) {
    char text[40];
    std::isfinite(value) ? WriteRaw({text, PutGeneral(text, value, floatDigits)}) : WriteNull();
}

void JsonWriter::Write(double value) {
    char text[40];
    std::isfinite(value) ? WriteRaw({text, AddFraction(text, PutGeneral(text, value, doubleDigits))}) : WriteNull();
}

void JsonWriter::WriteExact(float value) {
    char text[40];
    // Passing 36 of the 40 characters leaves room for the .0 that AddFraction may append.
    std::isfinite(value) ? WriteRaw(PutExact(text, 36, value)) : WriteNull();
}

void JsonWriter::WriteExact(double value) {
    char text[40];
    std::isfinite(value) ? WriteRaw(PutExact(text, 36, value)) : WriteNull();
}

void JsonWriter::Reset() {
    // Keeps the allocated buffer for the next text, which overwrites the old one.
    at = buffer.get();
    context = {};
    outer.clear();
    complete = false;
}
