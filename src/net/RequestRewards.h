// What a villager pays for a request, with the player's buffs and a running event. The board shows it, and the stand-in
// server pays it. Affection is always that of the villager who asks; zones and points for shops are not paid.
#pragma once

#include <functional>

#include "generated/net/requestboard.h"
#include "generated/net/reward.h"

struct DBC_RequestData;
enum class Ref_BuffDesc : int32_t;

// sumOfBuffs returns the total of the player's buffs of a kind. What buffs and the event add to a reward is in its
// buffedValue; for affection, gfValue includes it too.
List<Reward> GetRequestRewards(const DBC_RequestData& request, const std::function<int32_t(Ref_BuffDesc)>& sumOfBuffs,
                               const RequestBoardHotTime* event);
