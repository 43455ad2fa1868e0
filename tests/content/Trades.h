// All that a player can trade for something else without waiting: by buying, making, hurrying, unpacking, drawing,
// giving and selling, at the prices of the tables and of the stand-in server's neighbours.
#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

struct Trade {
    using Goods = std::map<int32_t, double>;  // average counts by item id; each currency has an item that stands for it

    std::string name;  // the kind, and the key of the row
    Goods gives, gets;
};

std::vector<Trade> ListTrades();

// Describes a trade that closes a circle from which a player comes back with more gold. Empty if there is none.
std::string FindCircle(const std::vector<Trade>& trades);
