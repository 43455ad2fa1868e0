// The tutorials that a local player has completed, and the tutorial rewards that the player has received.
#pragma once

#include "generated/net/dbprogress.h"

namespace LocalDB {

inline bool CheckTutorialBaseComplete(const VtDBTutorial& tutorial, int32_t baseId) {
    return tutorial.Complete_TutorialBaseList.Contains(baseId);
}
inline void AddTutorialBaseComplete(VtDBTutorial& tutorial, int32_t baseId) {
    if (!CheckTutorialBaseComplete(tutorial, baseId)) tutorial.Complete_TutorialBaseList.push_back(baseId);
}
inline bool CheckRewardComplete(const VtDBTutorial& tutorial, int32_t rewardId) {
    return tutorial.RewardedDic.Contains(rewardId);
}
inline void AddRewardComplete(VtDBTutorial& tutorial, int32_t rewardId) {
    if (!CheckRewardComplete(tutorial, rewardId)) tutorial.RewardedDic.push_back(rewardId);
}

}  // namespace LocalDB
