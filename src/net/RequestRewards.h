// Calculates the rewards for fulfilling a villager's request, with the bonuses from the player's buffs and from a
// running event. The request board shows these rewards, and the stand-in server pays them. Requests can't give zones,
// shop points, badge points or star jewels.
#pragma once

#include <functional>

#include "generated/net/requestboard.h"
#include "generated/net/reward.h"

struct DBC_RequestData;
enum class Ref_BuffDesc : int32_t;

// sumOfBuffs returns the total of the player's buffs of a kind.
// In the rewards, statusValue excludes the bonus (buffedValue), and gfValue includes the bonus.
List<Reward> GetRequestRewards(const DBC_RequestData& request, const std::function<int32_t(Ref_BuffDesc)>& sumOfBuffs,
                               const RequestBoardHotTime* event);
