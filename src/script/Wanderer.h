// A restless player: takes seeded random steps, and checks that the game stays usable and in agreement with its server.
// It acts through script steps alone, so the list of its steps is a script that repeats the run.
#pragma once

#include <random>

#include "script/ScriptedGame.h"

class Wanderer {
public:
    using Play = std::function<void(const std::string& step)>;
    Wanderer(ScriptedGame& game, uint32_t seed, Play play) : game(game), random(seed), play(std::move(play)) {}

    // Throws a ScriptFailure when a step fails, when the screen takes no input for a minute, and when in the end a new
    // login shows another wallet, bag or home than the client did.
    void Wander(int steps);

private:
    void WaitForInput();
    std::string ChooseStep();
    std::string ChoosePlace();
    void ReturnHome();
    void CompareWithNewLogin();

    size_t Below(size_t count) { return random() % count; }
    template <class Range>
    auto AnyOf(const Range& all) {
        return all[Below(std::size(all))];
    }

    ScriptedGame& game;
    std::mt19937 random;  // not the game's own, which must draw the same numbers in a replay
    Play play;
    std::vector<std::string> widgets;    // what can be tapped now
    std::vector<glm::vec2> fieldPoints;  // where the field can be touched now
};
