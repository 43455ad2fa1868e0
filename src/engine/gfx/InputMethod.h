// Korean and Japanese are typed with input methods, whose events may come in the wrong order. This class restores the
// order of typing. For example, a space that was typed after a Korean syllable may arrive before the syllable, or not
// at all.
#pragma once

#include "engine/gfx/Window.h"

class InputMethod {
public:
    // Begins a frame. Until Finish, the functions below add events to `wanted`.
    void Begin(std::vector<InputEvent>& wanted);
    // Call this when a key goes down, before it is known whether the input method keeps the key.
    void OfferKey(InputEvent key);
    // Call this when a KeyDown event arrives. The event shows that the input method has passed the key on to the game.
    void ReleaseKey();
    void Compose(std::string text, int cursor);
    void Commit(std::string text);
    // Call this when the player switches to another program. Adds the unfinished word as typed text.
    void Leave();
    void Finish();
    // Call this when text input ends. The text field keeps the unfinished word, so a late Commit of it is ignored.
    void Forget();

private:
    size_t FindPlaceOfAnswer();

    std::vector<InputEvent>* events = nullptr;
    std::string composed, forgotten;  // the word in progress, and a word that Commit ignores
    std::string hidden;               // a word that the input method hid in this frame, but may still commit
    size_t composedAt = 0;            // where in `events` to insert the event that ends the word in `composed`
    std::vector<InputEvent> kept;     // this frame's keys that the input method has kept
    size_t offered = 0, answers = 0;  // keys kept by the input method in this frame, and texts composed from them
    std::vector<size_t> passedOn;     // for each KeyDown of this frame, how many keys were kept before it
    bool isKorean = false;            // whether the last word in progress was Korean
};
