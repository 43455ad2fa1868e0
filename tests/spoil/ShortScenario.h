// Script steps for requests that no tour sends, so that the test can make these fail, too. The steps are played in
// English by a rich player, and may call the game's functions instead of tapping. Any source file here can define some.
#pragma once

#include <string>
#include <vector>

class Spoiler;

struct ShortScenario {
    ShortScenario(std::string name, std::vector<std::string> requests, void (*play)(Spoiler& spoiler));

    std::string name;
    std::vector<std::string> requests;  // those that the test makes fail
    void (*play)(Spoiler& spoiler);
};
