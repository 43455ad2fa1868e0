// The guide book's search for items.
#pragma once

#include <string>

class VtCollectionSearchManager {
public:
    // Searches in the page that is open.
    static void SearchItemByKeyword(const std::string& keyword);
};
