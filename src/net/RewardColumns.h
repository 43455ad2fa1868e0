// Reads the rewards of a table's row into the record that the server's replies use. The windows, the stand-in server
// and the developer mode all use these functions.
#pragma once

#include "engine/base/Type.h"
#include "generated/net/reward.h"

// Reads the rewards in a row's columns RewType1, RewStatusValue1, RewItemId1 and so on. In tables with only one reward,
// the names have no number. If a reward has different items for female and male avatars, `isGirl` chooses one.
List<Reward> ReadRewardColumns(const Type& table, const void* row, bool isGirl);
template <class Row>
List<Reward> GetRewards(const Row& row, bool isGirl = true) {
    return ReadRewardColumns(TypeOf<Row>(), &row, isGirl);
}

// Makes a reward of `count` units of an item. If the item can't be a reward, rewardType is 0.
Reward MakeItemReward(int32_t itemId, int32_t count);
// The rewards of a row that has its items in one list and their counts in another.
List<Reward> GetItemRewards(const List<int32_t>& itemIds, const List<int32_t>& counts);

// The id of the reward's item. Some rewards have a different item for male avatars.
int32_t GetRewardItemId(const Reward& reward, bool isGirl);
