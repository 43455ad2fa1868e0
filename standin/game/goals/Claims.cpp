/*
 * Trades a player's items for rewards in two stages. Take only notes the clothes and takes stacks
 * from the claim's own bag; HandOut then removes the clothes, gives the prizes and commits the
 * bag.
 */
#include "standin/game/goals/Claims.h"

#include "generated/net/items.h"
#include "generated/net/player.h"
#include "generated/net/reward.h"
#include "standin/game/Checks.h"
#include "standin/game/goals/Prizes.h"
#include "standin/game/player/Belongings.h"
#include "standin/game/player/PlayerState.h"

Claim::Claim(RequestContext& context) : context(context), info(InfoOf(context)), bag(info) {}

void Claim::Take(int32_t itemId, int64_t count) {
    // Stacks go first: with 3 stacked and a count of 5, two clothes must follow.
    if (const int32_t stacked = int32_t(std::min<int64_t>(count, bag.Count(itemId))); stacked > 0) {
        bag.Take(itemId, stacked);
        stacks[itemId] += stacked;
        count -= stacked;
    }
    for (const auto& [id, cloth] : info.dressroomItems) {
        if (count == 0) return;
        // Skips clothes that an earlier Take has listed, so none counts twice.
        if (cloth.itemId != itemId || !CanBeHandedOver(cloth) || clothes.Contains(id)) continue;
        clothes.push_back(id);
        --count;
    }
    RefuseUnless(count == 0, Ref_CmdResult::NOT_ENOUGH_ITEM);
}

List<GivenReward> Claim::HandOut(const List<Reward>& rewards) {
    for (const int64_t id : clothes) info.dressroomItems.Remove(id);
    clothesChanges.removed = clothes;
    List<GivenReward> given = List<GivenReward>::Empty();
    for (const Reward& reward : rewards) given.push_back(GivePrize(context, reward, bag, clothesChanges));
    stackChanges = bag.Commit();
    return given;
}
