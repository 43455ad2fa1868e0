/*
 * Works in two passes: first it composes neighbouring characters, then it filters the result by
 * the font. Composing first matters, because a font may have the whole letter but not its separate
 * accent.
 */
#include "engine/gfx/ShownText.h"

#include <hb.h>

#include "engine/base/Utf16.h"

std::string KeepShown(const Font& font, std::string_view text) {
    hb_unicode_funcs_t* unicode = hb_unicode_funcs_get_default();
    std::u32string characters;
    while (!text.empty()) {
        const char32_t character = TakeCharacter(text);
        hb_codepoint_t whole;
        // Each character is tried against the result so far, so longer sequences join step by
        // step: e and U+0301 become é.
        if (!characters.empty() && hb_unicode_compose(unicode, characters.back(), character, &whole))
            characters.back() = whole;
        else
            characters += character;
    }
    std::string kept;
    for (const char32_t character : characters) {
        const bool isControl = character < 0x20, isUnreadable = character == 0xFFFD;
        const bool isJoiner = hb_unicode_general_category(unicode, character) == HB_UNICODE_GENERAL_CATEGORY_FORMAT;
        // Control characters such as line breaks are kept without asking the font.
        if (isControl || (!isUnreadable && !isJoiner && font.HasCharacter(character))) AppendUtf8(kept, character);
    }
    return kept;
}
