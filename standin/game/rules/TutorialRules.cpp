// The tutorials' save points and their rewards.
#include "generated/data/DBC_TutorialReward.h"
#include "generated/data/DBC_TutorialSavePoint.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/net/items.h"
#include "generated/net/player.h"
#include "generated/net/reward.h"
#include "generated/net/shop.h"
#include "generated/net/tutorial.h"
#include "standin/game/Checks.h"
#include "standin/game/goals/Prizes.h"
#include "standin/game/player/Accounts.h"
#include "standin/game/player/Bag.h"
#include "standin/game/player/Levels.h"
#include "standin/game/player/PlayerState.h"
#include "standin/game/player/Wallet.h"
#include "standin/game/Rules.h"

namespace {

// FindStatus tells this tutorial apart from the others: it decides whether the player still counts
// as progressing.
constexpr int32_t mainTutorial = 1;

// A save point counts as reached as soon as player.tutorials has an entry for it, whether it was
// saved, skipped over or filled in by ReachAll.
bool IsReached(const PlayerState& player, int32_t savePointId) {
    return std::ranges::any_of(player.tutorials,
                               [=](const UserTutorial& one) { return one.savePointId == savePointId; });
}

// Appends without looking for an existing entry, so callers must make sure that the save point
// isn't noted yet. CloseTutorial and ReachAll pass 0 as rewardId, because they give no reward.
void Note(RequestContext& context, const DBC_TutorialSavePoint& point, int32_t rewardId) {
    UserTutorial& saved = context.player.tutorials.emplace_back();
    saved.playerId = context.player.playerId;
    saved.savePointId = point.SavePointId;
    saved.tutorialId = point.TutorialId;
    saved.rewardId = rewardId;
    saved.regTime = context.now.ToUnixMilliseconds();
}

// "Last" means the highest SavePointId within the same tutorial, whatever the order of the table.
// Of the points 3, 9 and 5, only 9 is the last one; a tutorial's single point is its last.
bool IsLastOfTutorial(const DBC_TutorialSavePoint& point) {
    for (const Row<DBC_TutorialSavePoint> other : DBC_TutorialSavePoint::GetAll())
        if (other->TutorialId == point.TutorialId && other->SavePointId > point.SavePointId) return false;
    return true;
}

// Marks skipped save points as reached, without giving their rewards.
void CloseTutorial(RequestContext& context, const DBC_TutorialSavePoint& last) {
    // Leaves out `last` itself, because SaveTutorial notes it afterwards with its real reward id;
    // otherwise it would get two entries. The comparison is by address, so `last` must be the
    // table's own row and not a copy.
    for (const Row<DBC_TutorialSavePoint> point : DBC_TutorialSavePoint::GetAll())
        if (point->TutorialId == last.TutorialId && point != &last && !IsReached(context.player, point->SavePointId))
            Note(context, *point, 0);
}

// Works the status out anew from the noted save points. An open point of the main tutorial
// outweighs the rest: if only that one is open, the result is PROGRESSING; if only a point of
// another tutorial is open, it is COMPLETE_STEP_1.
int32_t FindStatus(const PlayerState& player) {
    bool isMainOver = true, isAllOver = true;
    for (const Row<DBC_TutorialSavePoint> point : DBC_TutorialSavePoint::GetAll())
        if (!IsReached(player, point->SavePointId))
            (point->TutorialId == mainTutorial ? isMainOver : isAllOver) = false;
    return !isMainOver  ? UserGameData::TUTORIAL_STATE_PROGRESSING
           : !isAllOver ? UserGameData::TUTORIAL_STATE_COMPLETE_STEP_1
                        : UserGameData::TUTORIAL_STATE_COMPLETE_ALL;
}

void GiveReward(RequestContext& context, const DBC_TutorialReward& reward, SaveTutorialRes& res) {
    UserInfo& info = InfoOf(context);
    Earn(*info.gameData, Ref_PriceType::GOLD, reward.Reward_Gold);
    Earn(*info.gameData, Ref_PriceType::HEART, reward.Reward_Heart);
    Earn(*info.gameData, Ref_PriceType::CASH, reward.Reward_Cash);
    if (reward.Reward_Exp > 0) GiveExp(context, reward.Reward_Exp);
    Bag bag(info);
    ClothesChanges clothes;
    for (size_t i = 0; i < reward.Reward_ItemsArray.size(); ++i) {
        // The list of amounts may be shorter than the list of items; an item without an amount is
        // given once. Two items with the single amount 5 give five of the first and one of the
        // second.
        const int32_t* count = reward.Reward_Item_AmountArray.At(int64_t(i));
        GivePrize(context, ToReward(reward.Reward_ItemsArray[i], count ? *count : 1), bag, clothes);
    }
    // Comes after the loop, so that the result covers the prizes of all rounds.
    res.stackItemInventory = bag.Commit();
    for (const auto& [id, cloth] : clothes.added) res.dressroom.push_back(cloth);
    res.popUp = reward.IsPopup;
}

SaveTutorialRes SaveTutorial(RequestContext& context, const SaveTutorialReq& req) {
    const Row<DBC_TutorialSavePoint> point = DBC_TutorialSavePoint::GetData(req.savePointId, false);
    Require(point != nullptr);
    PlayerState& player = context.player;
    // Stands before any reward is given, so that sending the same save point again can't pay
    // twice.
    RefuseUnless(!IsReached(player, point->SavePointId), Ref_CmdResult::ALREADY_COMPLETED_TUTORIAL);
    SaveTutorialRes res;
    res.savePointId = point->SavePointId;
    // A save point without a reward row gives nothing, but is still noted as reached below.
    if (const Row<DBC_TutorialReward> reward = DBC_TutorialReward::GetData(point->TutorialRewardId, false))
        GiveReward(context, *reward, res);
    // Reaching the end closes the gaps before it. If points 1 to 3 form a tutorial and only 1 is
    // reached, saving 3 notes 2 with reward id 0, and the next line notes 3.
    if (IsLastOfTutorial(*point)) CloseTutorial(context, *point);
    Note(context, *point, point->TutorialRewardId);
    UserGameData& data = *InfoOf(context).gameData;
    // Must follow the notes above, since FindStatus reads them from player.tutorials.
    res.completedAllTutorial = data.completedAllTutorial = FindStatus(player);
    res.money = GetMoney(data);
    return res;
}

// Marks all tutorials as finished, for an account that is past the prologue.
void ReachAll(RequestContext& context) {
    // Doesn't ask IsReached, so it expects a player who has no save points noted yet.
    for (const Row<DBC_TutorialSavePoint> point : DBC_TutorialSavePoint::GetAll()) Note(context, *point, 0);
    InfoOf(context).gameData->completedAllTutorial = FindStatus(context.player);
}

const Rules rules{SaveTutorial};
// Accounts of these two kinds begin with each save point noted, so SaveTutorial refuses those
// points as already completed and gives them no tutorial rewards.
const StartsWith ofSettled(Account::Settled, ReachAll);
const StartsWith ofKnown(Account::Known, ReachAll);

}  // namespace
