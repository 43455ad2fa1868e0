// Changes to a player's stacks of items. Nothing reaches the player before Commit, so a rule can be refused midway.
#pragma once

#include "net/ModifiedInfo.h"

struct UserInfo;
struct UserStackItem;

// The slots that so many of each item fill.
int64_t CountSlots(const Dict<int32_t, int32_t>& stock);

class Bag {
public:
    explicit Bag(UserInfo& info);

    int32_t Count(int32_t itemId) const;
    // Refuses the request when there are too few.
    void Take(int32_t itemId, int32_t count);
    void Add(int32_t itemId, int32_t count);
    // False when the bag would overflow, or overflow more than it does. The second refuses the request then.
    bool HasSpace() const;
    void RequireSpace() const;
    // Checks the space, writes the changes into the player's record, and returns them for the reply.
    ModifiedInfo<int32_t, UserStackItem> Commit();

private:
    UserInfo& info;
    Dict<int32_t, int32_t> before, counts;
};
