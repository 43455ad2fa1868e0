// The requests of the ship's voyages (Voy) and the hot-air balloon's trips (Hab). A reply's rewards are added to the
// player's belongings before a window shows them.
#pragma once

#include "data/rules/SeasonRewards.h"
#include "engine/scene/Routine.h"

namespace VtRequest {

Routine _GoVoyExpedition(List<int32_t> avataUIds, int32_t leader);
Routine _GoHabExpedition(List<int64_t> petUIds);

// Take the reward of a finished expedition. If `forced`, the player pays a gem to finish a running expedition at once.
Routine _CompleteVoyExpedition(bool forced);
Routine _CompleteHabExpedition(bool forced);
Routine _CompleteExpedition(ExpeditionKind kind, bool forced);

// Shows the player's badge in the ship's window. If useRank is true, also opens the ranking.
Routine _GetVoyEPointRank(bool useRank);
// Opens the ranking, or refreshes it.
Routine _GetHabEPointRank();
Routine _GetRanking(ExpeditionKind kind);

// Take a season's reward. `criterialType` is a SeasonRewardType.
Routine _ReceiveVoySeasonReward(int32_t criterialType);
Routine _ReceiveSeasonReward(int32_t criterialType);
Routine _ReceiveReward(ExpeditionKind kind, SeasonRewardType type);

// These load the current season, and then open or refresh the expedition's window.
Routine _GetVoySeasonRecord();
Routine _GetHabSeasonRecord();
Routine _GetSeasonRecord(ExpeditionKind kind);

}  // namespace VtRequest
