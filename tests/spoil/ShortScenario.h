// A few steps for requests that no script in tests/tours sends. The test makes these requests fail. The player is rich,
// and the game is in English. The steps can also call the game's functions directly.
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
