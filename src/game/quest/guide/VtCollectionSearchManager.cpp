#include "game/quest/guide/VtCollectionSearchManager.h"

#include "game/NotBuilt.h"

void VtCollectionSearchManager::SearchItemByKeyword(const std::string& keyword) { NotBuilt(); }
