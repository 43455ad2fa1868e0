// Korean and Japanese are typed with input methods, whose events may come in the wrong order. This class restores the
// order of typing. A Korean input method finishes a syllable at any key that it doesn't use, such as the space bar, and
// passes that key on. But the key's event may come before the syllable's, or not at all.
#pragma once

#include "engine/gfx/Window.h"

class InputMethod {
public:
    // Call this before the events of a frame. They are added to `wanted`, which is complete after Finish.
    void Begin(std::vector<InputEvent>& wanted);
    // Call this when a key goes down, before it is known whether the input method keeps the key.
    void OfferKey(InputEvent key);
    // Call this when the last key became an event, which means that the input method didn't use it.
    void ReleaseKey();
    void Compose(std::string text, int cursor);
    void Commit(std::string text);
    // For when the player goes to another program. Writes the unfinished word, since the input method may drop it.
    void Leave();
    void Finish();
    // Leaves the word in progress in the text field as it is. A later commit of that word is ignored.
    void Forget();

private:
    size_t FindPlaceOfAnswer();

    std::vector<InputEvent>* events = nullptr;
    std::string composed, forgotten;  // the word in progress; a word whose commit is ignored
    std::string hidden;               // a word that the input method hid in this frame, but may still commit
    size_t composedAt = 0;            // the index in `events` after the latest Compose event with text
    std::vector<InputEvent> kept;     // this frame's keys that have not become events
    size_t offered = 0, answers = 0;  // counts of this frame: keys without an event; updates of the word in progress
    std::vector<size_t> passedOn;     // for each KeyDown event: how many keys before it have no event
    bool isKorean = false;            // whether the last word in progress was Korean
};
