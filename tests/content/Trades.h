// All trades that a player can make without waiting, such as buying, crafting, unpacking and selling.
#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

struct Trade {
    using Goods = std::map<int32_t, double>;  // average amount by item id; each currency has an item that stands for it

    std::string name;  // the kind of trade and an id, such as "recipe 5101"
    Goods gives, gets;
};

std::vector<Trade> ListTrades();

// Looks for a series of trades that turns gold into more gold. Returns a text about the trade that makes the profit, or
// an empty string.
std::string FindCircle(const std::vector<Trade>& trades);
