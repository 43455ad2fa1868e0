// Actions that other players will take later. Each is a request in the other player's name, which the game server
// handles once its clock reaches the planned time. The actions are kept in a file: if some fell due while nobody
// played, the next login handles them, each as if it were still the planned time.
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
