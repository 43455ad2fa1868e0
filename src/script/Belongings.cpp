#include "script/Belongings.h"

#include "game/NotBuilt.h"

Belongings Belongings::Read() { return NotBuilt(Belongings()); }

std::string Belongings::Compare(const Belongings& later) const {
    std::string lines;
    const auto addMissing = [&lines](const char* title, const std::set<std::string>& these,
                                     const std::set<std::string>& others) {
        for (const std::string& entry : these)
            if (!others.contains(entry)) lines += std::string("\n  ") + title + entry;
    };
    addMissing("wallet before: ", {wallet}, {later.wallet});
    addMissing("wallet after:  ", {later.wallet}, {wallet});
    addMissing("bag before: ", bag, later.bag);
    addMissing("bag after:  ", later.bag, bag);
    addMissing("home before: ", home, later.home);
    addMissing("home after:  ", later.home, home);
    return lines;
}
