// The sound that a VtUIButton plays at the end of a click. SayPaid and SayNothingDone change this sound.
#pragma once

#include <string>

class ClickSound {
public:
    explicit ClickSound(std::string ownName) : name(std::move(ownName)) { running = this; }
    ~ClickSound() { running = nullptr; }
    ClickSound(const ClickSound&) = delete;
    ClickSound& operator=(const ClickSound&) = delete;

    void Play() const;

    // Call this when the player pays for something. The clicked button then plays "buy" instead of its own sound.
    static void SayPaid();
    // Call this when a click only opens a message. The button then plays a plain click instead of, say, "buy".
    static void SayNothingDone();

private:
    static inline ClickSound* running = nullptr;

    std::string name;
};
