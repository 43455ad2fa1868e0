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

    // Something was paid: "buy" is heard in place of the running click's own sound.
    static void SayPaid();
    // A question or a refusal came up, so nothing is bought or changed yet: a mere click is heard.
    static void SayNothingDone();

private:
    static inline ClickSound* running = nullptr;

    std::string name;
};
