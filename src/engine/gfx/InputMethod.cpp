/*
 * Edits one frame's event list in place, through the pointer that Begin stores, so Begin has to
 * come first. OfferKey and ReleaseKey count the keys that the input method keeps, Compose uses
 * these counts to find its place, and Commit puts the text where the last Compose left off. Finish
 * then fills in the events of unused keys. The composed word, the forgotten word and the language
 * outlast the frame.
 */
#include "engine/gfx/InputMethod.h"

#include "engine/base/Utf16.h"

// The last letter alone decides, so "abc한" counts as Korean. One UTF-16 unit is enough for a
// Hangul syllable or a single jamo.
static bool EndsKorean(std::string_view text) {
    const char16_t letter = LastUtf16Unit(text);
    return (letter >= u'가' && letter <= u'힣') || (letter >= u'ㄱ' && letter <= u'ㆎ');
}

void InputMethod::Begin(std::vector<InputEvent>& wanted) {
    events = &wanted;
    composedAt = answers = offered = 0;
    hidden.clear();
    kept.clear();
    passedOn.clear();
}

void InputMethod::OfferKey(InputEvent key) {
    kept.push_back(std::move(key));
    ++offered;
}

// Undoes the OfferKey call for the same key, so that call must come first. `passedOn` then notes
// how many kept keys were typed before this one.
void InputMethod::ReleaseKey() {
    if (!kept.empty()) kept.pop_back();
    if (offered > 0) --offered;
    passedOn.push_back(offered);
    forgotten.clear();
}

// Returns where to insert the next Compose event into `events`. Keys that were typed after the composed text may
// already be in `events`, but the Compose event must come before them.
size_t InputMethod::FindPlaceOfAnswer() {
    // The nth text is taken as the answer to the nth kept key. If a letter is kept and a space is
    // passed on, `passedOn` is {1}; for the first text, 1 >= 1 holds, so it goes before the space.
    ++answers;
    size_t key = 0;
    for (size_t at = 0; at < events->size(); ++at)
        if ((*events)[at].kind == InputEvent::Kind::KeyDown && key < passedOn.size() && passedOn[key++] >= answers)
            return at;
    return events->size();
}

void InputMethod::Compose(std::string text, int cursor) {
    if (text.empty() && composed.empty()) return;
    const bool hides = text.empty();
    if (!hides) {
        forgotten.clear();
        isKorean = EndsKorean(text);
    }
    hidden = hides ? composed : "";
    composed = text;
    // An empty Compose goes right behind the word's last Compose and leaves `composedAt` alone, so
    // that Commit can find and replace it there.
    const size_t at = hides ? composedAt : FindPlaceOfAnswer();
    events->insert(events->begin() + ptrdiff_t(at),
                   {.kind = InputEvent::Kind::Compose, .text = std::move(text), .cursor = cursor});
    if (!hides) composedAt = at + 1;
}

void InputMethod::Commit(std::string text) {
    // This clears `forgotten` even if the text differs, so one forgotten word can't swallow
    // several Commits.
    if (text == std::exchange(forgotten, {})) return;
    if (!EndsKorean(text)) kept.clear();
    const bool isWord = text == composed || text == std::exchange(hidden, {});
    if (isWord) composed.clear();
    const auto hides = [](const InputEvent& event) {
        return event.kind == InputEvent::Kind::Compose && event.text.empty();
    };
    // For a word composed in an earlier frame, `composedAt` is still 0, so its text goes ahead of
    // a space that is already in the list.
    auto place = isWord ? events->begin() + ptrdiff_t(composedAt) : events->end();
    if (!isWord && !events->empty() && hides(events->back())) --place;
    // The Text event replaces an empty Compose event.
    if (place != events->end() && hides(*place)) place = events->erase(place);
    events->insert(place, {.kind = InputEvent::Kind::Text, .text = std::move(text)});
}

void InputMethod::Leave() {
    if (composed.empty()) return;
    events->push_back({.kind = InputEvent::Kind::Text, .text = composed});
    Forget();
}

// SDL 2 doesn't report keys that a Korean input method has received but not used, such as the space bar. This function
// adds the missing events of these keys.
void InputMethod::Finish() {
    size_t words = size_t(std::ranges::count(*events, InputEvent::Kind::Compose, &InputEvent::kind));
    const bool isAnswered = composed.empty() || words > 0;
    if (!isKorean || !isAnswered) kept.clear();
    std::erase_if(kept, [](const InputEvent& key) {
        const bool switchesLanguage = key.key == Key::Space && key.shift;
        return switchesLanguage || (key.key == Key::None && key.text.empty());
    });
    size_t keys = kept.size(), at = 0;
    for (InputEvent& key : kept) {
        const bool isLetter = !key.control && !key.alt && key.key >= Key('a') && key.key <= Key('z');
        // Other keys count as used only while enough Compose events are left for all remaining
        // keys. With a kept letter, a kept space and one Compose, the letter takes the Compose;
        // for the space, 0 >= 1 fails, so its events are added.
        const bool isUsed = isLetter || words >= keys;
        --keys;
        while (at < events->size() && (*events)[at].kind != InputEvent::Kind::Compose) ++at;
        if (isUsed) {
            if (words > 0) --words, ++at;
            continue;
        }
        std::vector<InputEvent> missing{key};
        missing.front().text.clear();
        if (!key.text.empty()) missing.push_back({.kind = InputEvent::Kind::Text, .text = key.text});
        missing.push_back(missing.front());
        missing.back().kind = InputEvent::Kind::KeyUp;
        events->insert(events->begin() + ptrdiff_t(at), missing.begin(), missing.end());
        at += missing.size();
    }
}

void InputMethod::Forget() {
    if (!composed.empty()) forgotten = std::exchange(composed, {});
}
