// Planned actions of other players, such as a purchase that a neighbour will make at the market in an hour. Each action
// is a request that the game server handles at the planned time. If nobody plays at that time, the next login handles
// the request.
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
    // Removes and returns the earliest deed that is due.
    std::optional<Deed> TakeDue(Date now);
    // Writes the file if something has changed.
    void Save();

private:
    std::string path;
    List<Deed> deeds;  // sorted by time, latest first
    bool hasChanged = false;
};
