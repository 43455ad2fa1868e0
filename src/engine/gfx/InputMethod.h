// Korean and Japanese are typed with input methods, whose events may come in the wrong order. This class restores the
// order of typing. For example, a space that was typed after a Korean syllable may arrive before the syllable, or not
// at all.
#pragma once

#include "engine/gfx/Window.h"

class InputMethod {
public:
    // Begins a frame. Until Finish is called, the functions below add events to `wanted`.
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
    std::string composed, forgotten;  // the word in progress; Forget moves it to `forgotten`, which Commit ignores
    std::string hidden;               // the word that an empty Compose removed in this frame; Commit may still add it
    // The event that ends the word in progress is inserted into `events` at this index.
    size_t composedAt = 0;
    std::vector<InputEvent> kept;  // this frame's keys that the input method has kept
    // `offered` is how many keys the input method has kept in this frame. `answers` is how many texts it has composed.
    size_t offered = 0, answers = 0;
    std::vector<size_t> passedOn;  // the value of `offered` at each KeyDown of this frame
    bool isKorean = false;         // whether the last text in `composed` was Korean
};
