// Actions that other players take later: requests in their names, which the game server handles once its clock reaches
// their time. They are kept in a file. Those that fell due while nobody played are handled at the next login, each as
// if it were still the time for which it was planned.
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
    List<Deed> deeds;  // the next one last
    bool hasChanged = false;
};
