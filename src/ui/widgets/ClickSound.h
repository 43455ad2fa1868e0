// The sound of a button's click. The click's handler can change it: if something was paid, or if a message came up
// instead of what the button promises.
#pragma once

#include <string>

class ClickSound {
public:
    explicit ClickSound(std::string ownName) : name(std::move(ownName)) { running = this; }
    ~ClickSound() { running = nullptr; }
    ClickSound(const ClickSound&) = delete;
    ClickSound& operator=(const ClickSound&) = delete;

    void Play() const;

    // Plays "buy" in place of the running click's own sound, since something was paid.
    static void SayPaid();
    // Plays a plain sound for the running click, since it has only brought up a question or a refusal.
    static void SayNothingDone();

private:
    static inline ClickSound* running = nullptr;

    std::string name;
};
