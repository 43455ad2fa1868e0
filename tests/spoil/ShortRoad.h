// A road to requests that no tour sends, played by a rich player in English. Where the way there by taps is long or not
// built, it calls the game. Any source file of this folder can hold some: a feature brings its own.
#pragma once

#include <string>
#include <vector>

class Spoiler;

struct ShortRoad {
    ShortRoad(std::string name, std::vector<std::string> requests, void (*play)(Spoiler& road));

    std::string name;
    std::vector<std::string> requests;  // to spoil on it
    void (*play)(Spoiler& road);
};
