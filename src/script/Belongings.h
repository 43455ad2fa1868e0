// What the client believes that the player owns, in words that can be printed and compared.
#pragma once

#include <set>
#include <string>

struct Belongings {
    std::string wallet;
    std::set<std::string> bag, home;  // an entry for each stack, piece of clothing and placed object

    // Empty while nobody is logged in.
    static Belongings Read();
    // A line for each thing that only one of the two has; empty when they agree.
    std::string Compare(const Belongings& later) const;
};
