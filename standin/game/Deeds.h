// Planned actions of other players. For example, a neighbour will buy something at the market in an hour. Each action
// is a request that the game server handles at the planned time. The actions are saved in a file. If the time of an
// action passes while nobody plays, the next login handles the request as if it had come at the planned time.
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
    List<Deed> deeds;  // sorted by time; the next one due is at the end
    bool hasChanged = false;
};
