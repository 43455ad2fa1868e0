// A few steps that send requests which no tour in tests/tours sends. The test makes these requests fail. A rich player
// plays the steps in English. They may call the game's functions instead of tapping.
#pragma once

#include <string>
#include <vector>

class Spoiler;

struct ShortScenario {
    ShortScenario(std::string name, std::vector<std::string> requests, void (*play)(Spoiler& spoiler));

    std::string name;
    std::vector<std::string> requests;  // the names of the requests that fail in this scenario
    void (*play)(Spoiler& spoiler);
};
