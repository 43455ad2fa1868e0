/*
 * Decides from a few neighbouring characters where a line, a phrase or a sentence may end. The
 * functions keep no state. The layout reads characters with CharacterAt, asks MayBreakBetween
 * about each pair of them, and uses the stricter EndsPhrase and EndsSentence to choose among the
 * breaks that this allows.
 */
#include "engine/ui/LineBreaks.h"

#include "engine/base/Utf16.h"

namespace {

bool IsHiragana(char32_t character) { return character >= 0x3041 && character <= 0x309F; }
bool IsKatakana(char32_t character) { return character >= 0x30A1 && character <= 0x30FF; }
bool IsKanji(char32_t character) { return character >= 0x4E00 && character <= 0x9FFF; }

}  // namespace

char32_t CharacterAt(std::string_view text, size_t at) {
    // Limits `at` because remove_prefix must not go past the end.
    text.remove_prefix(std::min(at, text.size()));
    return text.empty() ? 0 : TakeCharacter(text);
}

bool BeginsNoLine(char32_t character) {
    constexpr std::u32string_view closing = U"、。，．！？）」』】〕〉》ー々ぁぃぅぇぉっゃゅょァィゥェォッャュョ!?,.)]";
    return closing.find(character) != closing.npos;
}

bool MayBreakBetween(char32_t before, char32_t after) {
    if (after == ' ') return false;
    // Spaces are tested first, so a break comes after a run of spaces, even if closing punctuation
    // follows.
    if (before == ' ') return true;
    if (IsKatakana(before) && IsKatakana(after)) return false;
    constexpr std::u32string_view opening = U"（「『【〔〈《([";
    if (BeginsNoLine(after) || opening.find(before) != opening.npos) return false;
    return IsJapanese(before) || IsJapanese(after);
}

bool EndsPhrase(char32_t earlier, char32_t before, char32_t after) {
    constexpr std::u32string_view marks = U" 、。，．！？）」』!?,.)", particles = U"はのにへをで", prefixes = U"おご";
    constexpr std::u32string_view verbStems = U"きぎしちびみりえけげべめれ";  // between kanji, as in the verb 取り消す
    if (!IsHiragana(before)) return marks.find(before) != marks.npos;
    const bool isInVerb = IsKanji(earlier) && IsKanji(after) && verbStems.find(before) != verbStems.npos;
    if (!IsHiragana(after)) return prefixes.find(before) == prefixes.npos && !isInVerb;
    const auto isSecond = [](char32_t character) { return character == U'は' || character == U'も'; };
    // In 私にはある, に doesn't end a phrase because は follows it; は then does, since に is in front of
    // it.
    if ((earlier == U'に' || earlier == U'で') && isSecond(before)) return true;  // together, they are one particle
    if (before == U'で' && (after == U'す' || after == U'し')) return false;      // "desu" is one word
    const bool followsNoun = earlier && !IsHiragana(earlier) && marks.find(earlier) == marks.npos;
    return before == U'を' || (followsNoun && particles.find(before) != particles.npos && !isSecond(after));
}

bool EndsSentence(std::string_view text, size_t at) {
    if (at < text.size() && (std::isdigit(uint8_t(text[at])) || std::islower(uint8_t(text[at])))) return false;
    std::string_view before = text.substr(0, at);
    const auto takeEnd = [&](std::string_view sign) {
        const bool isThere = before.ends_with(sign);
        if (isThere) before.remove_suffix(sign.size());
        return isThere;
    };
    // Each call strips at most one sign, so the loop below repeats it. For `"Go!" ` it removes the
    // space and the quote, and the last call then finds the exclamation mark.
    const auto takeAny = [&](std::initializer_list<const char*> signs) { return std::ranges::any_of(signs, takeEnd); };
    while (takeAny({" ", "\"", ")", "”", "）", "」", "』"}));
    return takeAny({".", "!", "?", "。", "！", "？"});
}
