// Korean and Japanese are typed with input methods, whose events may come in the wrong order. This class restores the
// order of typing. For example, a space that was typed after a Korean syllable may arrive before the syllable, or not
// at all.
#pragma once

#include "engine/gfx/Window.h"

class InputMethod {
public:
    // Begins a frame. Its events go to `wanted`, and Finish adds the last ones.
    void Begin(std::vector<InputEvent>& wanted);
    // Call this when a key goes down, before it is known whether the input method keeps the key.
    void OfferKey(InputEvent key);
    // Call this if the key then arrives as an event: the input method hasn't kept it.
    void ReleaseKey();
    void Compose(std::string text, int cursor);
    void Commit(std::string text);
    // For when the player goes to another program. Writes the unfinished word, since the input method may drop it.
    void Leave();
    void Finish();
    // The text field keeps the word in progress. A later commit of that word is ignored.
    void Forget();

private:
    size_t FindPlaceOfAnswer();

    std::vector<InputEvent>* events = nullptr;
    std::string composed, forgotten;  // the word in progress; a word whose commit is ignored
    std::string hidden;               // a word that the input method hid in this frame, but may still commit
    size_t composedAt = 0;            // the index in `events` for the event that ends the word in progress
    std::vector<InputEvent> kept;     // this frame's keys that the input method has kept
    size_t offered = 0, answers = 0;  // how many keys it has kept in this frame; how often it changed the word
    std::vector<size_t> passedOn;     // for each KeyDown event: how many keys were kept before it
    bool isKorean = false;            // whether the last word in progress was Korean
};
