/*
 * Decodes UTF-8 one character at a time and builds measuring, cutting and conversion on that.
 * TakeCharacter is the only decoder, so the functions that walk a text agree on what is invalid
 * and how many units it takes. AppendUtf8 is the encoder for the way back.
 */
#include "engine/base/Utf16.h"

#include <cstdint>

static constexpr char32_t unreadable = 0xFFFD;

char32_t TakeCharacter(std::string_view& text) {
    const uint8_t lead = uint8_t(text[0]);
    // The number of bytes that follow the lead byte; 4 marks a byte that can't start a character,
    // such as 0x80 to 0xC1.
    const size_t more = lead < 0x80                   ? 0
                        : lead >= 0xC2 && lead < 0xE0 ? 1
                        : lead >= 0xE0 && lead < 0xF0 ? 2
                        : lead >= 0xF0 && lead < 0xF5 ? 3
                                                      : 4;
    // Keeps the lead byte's payload bits. For E3 81 82, 0xE3 gives 3, and the loop makes it 0xC1,
    // then 0x3042.
    char32_t character = more == 0 ? lead : lead & (0x3Fu >> more);
    bool sound = more < 4 && text.size() > more;
    for (size_t i = 1; sound && i <= more; ++i) {
        sound = (text[i] & 0xC0) == 0x80;
        character = character << 6 | (uint8_t(text[i]) & 0x3F);
    }
    // Overlong forms, surrogates and anything beyond U+10FFFF are invalid UTF-8, too.
    sound = sound && !(more == 2 && (character < 0x800 || (character >= 0xD800 && character < 0xE000))) &&
            !(more == 3 && (character < 0x10000 || character > 0x10FFFF));
    // An invalid sequence loses just its first byte. Decoding resumes at the next one, and the
    // callers' loops still come to an end.
    text.remove_prefix(sound ? more + 1 : 1);
    return sound ? character : unreadable;
}

bool IsJapanese(char32_t character) {
    return (character >= 0x3000 && character <= 0x30FF) || (character >= 0x3400 && character <= 0x9FFF) ||
           (character >= 0xFF00 && character <= 0xFF9F);
}

size_t Utf16Length(std::string_view text) {
    size_t units = 0;
    while (!text.empty()) units += TakeCharacter(text) >= 0x10000 ? 2 : 1;
    return units;
}

std::string_view Utf16Prefix(std::string_view text, size_t units) {
    std::string_view rest = text;
    while (!rest.empty()) {
        std::string_view after = rest;
        const size_t size = TakeCharacter(after) >= 0x10000 ? 2 : 1;
        // Stops at the first character that doesn't fit, even if a later one would: one letter and
        // an emoji, cut to 2 units, leave the letter.
        if (size > units) break;
        units -= size;
        rest = after;
    }
    return text.substr(0, text.size() - rest.size());
}

char16_t LastUtf16Unit(std::string_view text) {
    // A character has at most 4 bytes, so the last one starts within this range. Continuation
    // bytes at its front belong to an earlier character or are invalid.
    size_t start = text.size() - std::min<size_t>(text.size(), 4);
    while (start < text.size() && (text[start] & 0xC0) == 0x80) ++start;
    const std::u16string end = ToUtf16(text.substr(start));
    return end.empty() ? text.empty() ? u'\0' : char16_t(unreadable) : end.back();
}

std::string RemoveSurrogatePairs(std::string_view text) {
    std::string kept;
    while (!text.empty()) {
        std::string_view before = text;
        // Copies the original bytes, so invalid ones stay as they are.
        if (TakeCharacter(text) < 0x10000) kept += before.substr(0, before.size() - text.size());
    }
    return kept;
}

std::u16string ToUtf16(std::string_view text) {
    std::u16string units;
    units.reserve(text.size());
    while (!text.empty()) {
        char32_t character = TakeCharacter(text);
        if (character >= 0x10000) {
            // U+1F600 becomes 0xD83D and 0xDE00. The low ten bits need no subtraction, since
            // 0x10000 doesn't touch them.
            units += char16_t(0xD800 + ((character - 0x10000) >> 10));
            character = 0xDC00 + (character & 0x3FF);
        }
        units += char16_t(character);
    }
    return units;
}

std::string ToUtf8(std::u16string_view text) {
    std::string bytes;
    bytes.reserve(text.size());
    for (size_t i = 0; i < text.size(); ++i) {
        char32_t character = text[i];
        if (character >= 0xD800 && character < 0xE000) {
            const bool pair = character < 0xDC00 && i + 1 < text.size() && (text[i + 1] & 0xFC00) == 0xDC00;
            // The ++i consumes the pair's second half. It runs only for a complete pair, so the
            // unit after a lone surrogate is still converted by itself.
            character = pair ? 0x10000 + ((character - 0xD800) << 10) + (text[++i] - 0xDC00u) : unreadable;
        }
        AppendUtf8(bytes, character);
    }
    return bytes;
}

void AppendUtf8(std::string& text, char32_t code) {
    if (code < 0x80) {
        text += char(code);
        return;
    }
    // U+20AC takes three bytes: 0xE2, 0x82, 0xAC.
    if (code < 0x800) {
        text += char(0xC0 | code >> 6);
    } else {
        if (code < 0x10000) {
            text += char(0xE0 | code >> 12);
        } else {
            text += char(0xF0 | code >> 18);
            text += char(0x80 | (code >> 12 & 0x3F));
        }
        text += char(0x80 | (code >> 6 & 0x3F));
    }
    text += char(0x80 | (code & 0x3F));
}
