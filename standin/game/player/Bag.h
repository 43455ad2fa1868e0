// Adds and removes a player's items. The player's record doesn't change before Commit is called.
#pragma once

#include "net/ModifiedInfo.h"

struct UserInfo;
struct UserStackItem;

// Returns how many slots the items need. `stock` maps item ids to counts.
int64_t CountSlots(const Dict<int32_t, int32_t>& stock);

class Bag {
public:
    explicit Bag(UserInfo& info);

    int32_t Count(int32_t itemId) const;
    // Takes items out. Refuses the request when there are too few.
    void Take(int32_t itemId, int32_t count);
    void Add(int32_t itemId, int32_t count);
    // HasSpace returns whether the items fit into the bag's slots. If the bag was already overfull, it is enough that
    // the items take up no more slots than before. RequireSpace refuses the request if HasSpace is false.
    bool HasSpace() const;
    void RequireSpace() const;
    // Checks the space, writes the changes into the player's record, and returns them for the reply.
    ModifiedInfo<int32_t, UserStackItem> Commit();

private:
    UserInfo& info;
    Dict<int32_t, int32_t> before, counts;
};
