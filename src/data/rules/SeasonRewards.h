// The rewards of a season of expeditions, by ship or by hot-air balloon. There is one table for ships and one for
// balloons, with the same columns. The game and the stand-in server read both tables here.
#pragma once

#include <optional>
#include <vector>

#include "engine/base/Containers.h"

enum class ExpeditionKind { Voyage, Balloon };

enum class SeasonRewardType : int32_t {
    Expedition_Clear_Reward = 0,  // for one expedition: a random treasure box, with chances that depend on the points
    Expedition_Count_Reward = 1,  // for a certain number of expeditions in the season
    Develop_Reward = 2,           // for the points that all players have earned together in the season
    Ranking_Rank_Reward = 3,      // for a place in the ranking
    Ranking_Percent_reward = 4,   // for being among the best few percent
    Max = 5
};

// A row of VoySeasonReward or HabSeasonReward.
struct SeasonReward {
    struct Item {
        int32_t itemId, count;
    };

    int32_t id = 0, seasonId = 0;
    SeasonRewardType type = SeasonRewardType::Max;
    int64_t from = 0, to = 0;      // the columns CriteriaValue1 and CriteriaValue2
    std::vector<Item> items;       // an item without a count in the table has the count 1
    std::vector<int32_t> chances;  // of each item, in hundredths of a percent
    Text words;
};

std::optional<SeasonReward> FindSeasonReward(ExpeditionKind kind, int32_t id);
// A season's rewards of one type, sorted by id. GetRankingRewardList returns the rewards of both ranking types.
std::vector<SeasonReward> GetSeasonRewardListByType(ExpeditionKind kind, int32_t seasonId, SeasonRewardType type);
std::vector<SeasonReward> GetRankingRewardList(ExpeditionKind kind, int32_t seasonId);
// The reward for an expedition with this many points. It is the same in every season.
std::optional<SeasonReward> GetSeasonRewardByPoint(ExpeditionKind kind, int64_t points);
// The season's reward that all players earn together. Its `from` value is the number of points that they need in total.
std::optional<SeasonReward> FindDevelopReward(ExpeditionKind kind, int32_t seasonId);
// Returns the player's next reward, or null after the last one. `takenCount` is the `from` value of the reward that the
// player took last, or 0 if the player has taken none.
const SeasonReward* FindNextCountReward(const std::vector<SeasonReward>& rewards, int32_t takenCount);
