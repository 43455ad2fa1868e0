// What other players do after a while: requests in their names, which the game server handles once its clock has
// reached them. They are kept in a file. What came due while nobody played is made up for at the next login, each at
// its time.
#pragma once

#include <optional>

#include "engine/base/Date.h"

struct Deed {
    int64_t time = 0;  // Unix milliseconds
    Text playerId, address, request;
    RECORD_TYPE(Deed)
};

class Deeds {
public:
    explicit Deeds(std::string path);

    void Add(Deed deed);
    // Removes and gives the earliest one that is due.
    std::optional<Deed> TakeDue(Date now);
    // Writes the file if something has changed.
    void Save();

private:
    std::string path;
    List<Deed> deeds;  // the next one last
    bool hasChanged = false;
};
