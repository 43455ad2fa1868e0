// Steps that send requests which no tour sends, so that these are spoiled, too. They are played by a rich player in
// English, and may call the game's functions instead of tapping. Any source file of this folder can define some.
#pragma once

#include <string>
#include <vector>

class Spoiler;

struct ShortScenario {
    ShortScenario(std::string name, std::vector<std::string> requests, void (*play)(Spoiler& spoiler));

    std::string name;
    std::vector<std::string> requests;  // the ones to spoil
    void (*play)(Spoiler& spoiler);
};
