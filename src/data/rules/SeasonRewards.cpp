/*
 * Brings the reward rows of two tables, one for voyages and one for the other expedition kind,
 * into a single form, so that callers needn't know which table a reward comes from. Queries pass a
 * condition to Select, which picks the table, tests its raw rows and converts only those that
 * match. The results are copies in table order; list queries then sort them by id, while single
 * queries take the first one.
 */
#include "data/rules/SeasonRewards.h"

#include "generated/data/DBC_HabSeasonReward.h"
#include "generated/data/DBC_VoySeasonReward.h"

namespace {

// Serves both tables, so a column used here must exist in both, unless its use is guarded as for
// the id.
template <class TableRow>
SeasonReward Read(const TableRow& row) {
    SeasonReward reward;
    // The check runs at compile time: a row type with a RewardId uses it, and only a type without
    // one falls back to Id.
    if constexpr (requires { row.RewardId; })
        reward.id = row.RewardId;
    else
        reward.id = row.Id;
    reward.seasonId = row.SeasonId;
    reward.type = SeasonRewardType(row.CriteriaType);
    reward.from = row.CriteriaValue1;
    reward.to = row.CriteriaValue2;
    // The list of items sets the length. An item without a matching count gets 1, and surplus
    // counts are ignored.
    for (size_t i = 0; i < row.GetItemIdsArray.size(); ++i)
        reward.items.push_back(
            {row.GetItemIdsArray[i], i < row.GetItemCountArray.size() ? row.GetItemCountArray[i] : 1});
    reward.chances.assign(row.GetItemRateArray.begin(), row.GetItemRateArray.end());
    reward.words = row.GetDesc();
    return reward;
}

template <class TableRow, class Predicate>
std::vector<SeasonReward> Select(const Predicate& isWanted) {
    std::vector<SeasonReward> rewards;
    for (const Row<TableRow> row : TableRow::GetAll())
        if (isWanted(*row)) rewards.push_back(Read(*row));
    return rewards;
}

// Both branches are compiled for every condition, so a condition has to be a generic lambda that
// accepts either row type.
template <class Predicate>
std::vector<SeasonReward> Select(ExpeditionKind kind, const Predicate& isWanted) {
    return kind == ExpeditionKind::Voyage ? Select<DBC_VoySeasonReward>(isWanted)
                                          : Select<DBC_HabSeasonReward>(isWanted);
}

// Rewards with the same id keep their order from the table.
std::vector<SeasonReward> ById(std::vector<SeasonReward> rewards) {
    std::ranges::stable_sort(rewards, {}, &SeasonReward::id);
    return rewards;
}

// Moves the first reward out, which is fine because the vector is this function's own copy.
std::optional<SeasonReward> First(std::vector<SeasonReward> rewards) {
    return rewards.empty() ? std::nullopt : std::optional(std::move(rewards.front()));
}

}  // namespace

std::optional<SeasonReward> FindSeasonReward(ExpeditionKind kind, int32_t id) {
    if (kind == ExpeditionKind::Voyage) {
        const Row<DBC_VoySeasonReward> row = DBC_VoySeasonReward::GetData(id, false);
        return row ? std::optional(Read(*row)) : std::nullopt;
    }
    const Row<DBC_HabSeasonReward> row = DBC_HabSeasonReward::GetData(id, false);
    return row ? std::optional(Read(*row)) : std::nullopt;
}

std::vector<SeasonReward> GetSeasonRewardListByType(ExpeditionKind kind, int32_t seasonId, SeasonRewardType type) {
    return ById(
        Select(kind, [=](const auto& row) { return row.SeasonId == seasonId && row.CriteriaType == int32_t(type); }));
}

// Rewards by rank and by percentage come back in one list, mixed by id; callers tell them apart by
// their type.
std::vector<SeasonReward> GetRankingRewardList(ExpeditionKind kind, int32_t seasonId) {
    return ById(Select(kind, [=](const auto& row) {
        return row.SeasonId == seasonId && (row.CriteriaType == int32_t(SeasonRewardType::Ranking_Rank_Reward) ||
                                            row.CriteriaType == int32_t(SeasonRewardType::Ranking_Percent_reward));
    }));
}

std::optional<SeasonReward> GetSeasonRewardByPoint(ExpeditionKind kind, int64_t points) {
    // The lower limit counts and the upper one doesn't, so neighbouring ranges can share a limit:
    // with 100 to 200 and 200 to 300, 200 points belong to the second. Rows of all seasons are
    // searched, and the first match in the table wins.
    return First(Select(kind, [=](const auto& row) {
        return row.CriteriaType == int32_t(SeasonRewardType::Expedition_Clear_Reward) && row.CriteriaValue1 <= points &&
               points < row.CriteriaValue2;
    }));
}

std::optional<SeasonReward> FindDevelopReward(ExpeditionKind kind, int32_t seasonId) {
    return First(Select(kind, [=](const auto& row) {
        return row.SeasonId == seasonId && row.CriteriaType == int32_t(SeasonRewardType::Develop_Reward);
    }));
}

// Expects the rewards in the order in which they are taken. With `from` values of 1, 3 and 5, a
// count of 0 gives the first reward, and 3 gives the one for 5. After 5 the result is null, and so
// it is for 2, because the count must equal a `from` value. The pointer leads into the caller's
// vector and is valid only while that vector stays unchanged.
const SeasonReward* FindNextCountReward(const std::vector<SeasonReward>& rewards, int32_t takenCount) {
    auto next = rewards.begin();
    if (takenCount > 0) {
        next = std::ranges::find(rewards, takenCount, &SeasonReward::from);
        if (next != rewards.end()) ++next;
    }
    return next != rewards.end() ? std::to_address(next) : nullptr;
}
