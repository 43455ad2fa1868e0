// A guide book page about a villager or a collection of items, with the player's current progress.
#pragma once

#include "data/store/Row.h"
#include "engine/base/Containers.h"
#include "engine/base/Date.h"

class CDUser;
struct DBC_BookData;

struct CDGuideBookData {
    CDGuideBookData(const DBC_BookData& row, const CDUser& me);

    Row<DBC_BookData> BookData() const;
    int32_t BookId, SortIndex;
    // The time at which the page expires. None for a page without a time limit.
    std::optional<Date> endDate;

    // Only for a villager's page
    int32_t NpcId = 0;
    bool hasNPC = false;  // whether the player has met the villager
    int32_t GF_Level = 0;
    int32_t currentExp = 0, targetExp = 0;  // the villager's affection, and the value at which the next level begins
    float GetGFProgress() const;            // how much of the level is done, from 0 to 1

    // Only for a collection's page
    int32_t ProgressValue = 0;
    List<int32_t> CollectionIds;  // the items of the collection
    int32_t TargetValue() const { return int32_t(CollectionIds.size()); }
    bool isComplete() const { return ProgressValue >= TargetValue(); }
};

using GuideBookPages = std::vector<std::shared_ptr<CDGuideBookData>>;
// Villagers whom the player has met come first.
GuideBookPages ListNpcPages(const CDUser& me);
GuideBookPages ListCollectionPages(const CDUser& me);
