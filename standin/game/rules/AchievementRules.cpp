// Achievements, and the items of the collection books.
#include "generated/data/DBC_AchieveInfoTable.h"
#include "generated/net/items.h"
#include "generated/net/quest.h"
#include "net/RewardColumns.h"
#include "standin/game/Checks.h"
#include "standin/game/goals/Claims.h"
#include "standin/game/player/PlayerState.h"
#include "standin/game/Rules.h"

namespace {

GetAchievementRes GetAchievements(RequestContext& context, const GetAchievementReq&) {
    InfoOf(context);
    GetAchievementRes res;
    res.userAchievementInfo = context.player.achievements;
    return res;
}

// The achievement must be among the completed ones and have a row in the table. It leaves the
// completed map at the end, so a second request for the same id is refused with NOT_FOUND_ACHIEVE.
FinishAchievementRes TakeReward(RequestContext& context, const FinishAchievementReq& req) {
    InfoOf(context);
    UserAchievementInfo& all = context.player.achievements.Make();
    const UserAchievement* completed = all.completedUserAchievementMap.Find(req.achieveId);
    const Row<DBC_AchieveInfoTable> row = DBC_AchieveInfoTable::GetData(req.achieveId, false);
    RefuseUnless(completed && row, Ref_CmdResult::NOT_FOUND_ACHIEVE);
    FinishAchievementRes res;
    // Comes before the maps change, so that if it throws, the achievement stays completed and can
    // still be claimed.
    Claim(context).Finish(res, GetRewards(*row));
    // The record is copied before Remove, because `completed` points into the map that is about to
    // lose the entry.
    UserAchievement& rewarded = all.rewardedUserAchievementMap.Set(req.achieveId, *completed);
    rewarded.state = UserAchievement::STATE_REWARDED;
    all.completedUserAchievementMap.Remove(req.achieveId);
    return res;
}

GetUserCollectionBookItemRes GetCollectedItems(RequestContext& context, const GetUserCollectionBookItemReq&) {
    GetUserCollectionBookItemRes res;
    res.userCollectionBookItems = InfoOf(context).userCollectionBookItems;
    return res;
}

const Rules rules{GetAchievements, TakeReward, GetCollectedItems};

}  // namespace
