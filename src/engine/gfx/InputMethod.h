// Brings the events of input methods, with which Korean and Japanese are typed, into the order in which the player has
// typed. A Korean one ends a syllable at any key that isn't its own, such as a blank, and passes that key on: before
// the finished syllable, which it may already have hidden, or in a way that never becomes an event.
#pragma once

#include "engine/gfx/Window.h"

class InputMethod {
public:
    // The next events go there. They are complete after Finish.
    void Begin(std::vector<InputEvent>& wanted);
    // A key goes down, with the text that it stands for. The input method may keep it.
    void OfferKey(InputEvent key);
    // It didn't: the key has become an event.
    void ReleaseKey();
    void Compose(std::string text, int cursor);
    void Commit(std::string text);
    // The player goes to another program. The word in progress is written as it is, where the method would drop it.
    void Leave();
    void Finish();
    // The word in progress stays in its field as it is. That the input method still finishes it has no effect.
    void Forget();

private:
    size_t FindPlaceOfAnswer();

    std::vector<InputEvent>* events = nullptr;
    std::string composed, forgotten;
    std::string hidden;     // the word in progress, from when its method hides it until it writes it in the same frame
    size_t composedAt = 0;  // in the events: behind the last one about the word in progress
    std::vector<InputEvent> kept;
    size_t offered = 0, answers = 0;  // in this frame: keys that the method has kept, and words in progress
    std::vector<size_t> passedOn;     // for each key that has become an event: how many were kept before it
    bool isKorean = false;            // the last word in progress
};
