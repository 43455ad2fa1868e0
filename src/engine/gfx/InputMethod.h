// Puts the events of input methods, with which Korean and Japanese are typed, into the order in which the player typed.
// A Korean one finishes a syllable at any key that it doesn't use, such as the space bar, and passes that key on. But
// the key may come before the finished syllable, or never become an event.
#pragma once

#include "engine/gfx/Window.h"

class InputMethod {
public:
    // Sets where the next events go. They are complete after Finish.
    void Begin(std::vector<InputEvent>& wanted);
    // A key goes down, with the text that it stands for. The input method may keep it.
    void OfferKey(InputEvent key);
    // The input method has not kept the last key: it became an event.
    void ReleaseKey();
    void Compose(std::string text, int cursor);
    void Commit(std::string text);
    // The player goes to another program. Writes the word in progress as it is, since the input method may drop it.
    void Leave();
    void Finish();
    // Leaves the word in progress in its field as it is, and ignores it when the input method finishes it.
    void Forget();

private:
    size_t FindPlaceOfAnswer();

    std::vector<InputEvent>* events = nullptr;
    std::string composed, forgotten;  // the word in progress, and the one that Forget has left
    std::string hidden;               // a word that the method has hidden in this frame, and may still write
    size_t composedAt = 0;            // the place behind the last event about the word in progress
    std::vector<InputEvent> kept;     // this frame's keys that have not become events
    size_t offered = 0, answers = 0;  // in this frame: keys that the method has kept, and words in progress
    std::vector<size_t> passedOn;     // for each key that has become an event: how many were kept before it
    bool isKorean = false;            // whether the last word in progress was Korean
};
