/*
 * Checks whether a player may buy or take an item, and at what price. The limit checks add up what
 * the player owns in bag, dressing room and field, and weigh each thing by how much it counts
 * against the item's limit. RequireWithinLimit adds the mailbox to that sum, while MayTake leaves
 * it out. The Require functions throw a Refusal when a rule is broken; MayTake just answers yes or
 * no.
 */
#include "standin/game/trade/Goods.h"

#include "data/rules/Discount.h"
#include "data/rules/ItemLimit.h"
#include "data/rules/ItemTerms.h"
#include "generated/data/DBC_LimitShareGroup.h"
#include "generated/net/field.h"
#include "generated/net/items.h"
#include "generated/net/player.h"
#include "standin/game/Checks.h"
#include "standin/game/goals/Conditions.h"
#include "standin/game/player/PlayerState.h"
#include "standin/game/Rules.h"

namespace {

// How much one copy of the item `heldId` counts against the limit on `item`. Similar items can share a limit.
int64_t WeightOf(int32_t heldId, const DBC_ItemData& item) {
    const Row<DBC_ItemData> held = DBC_ItemData::GetData(heldId, false);
    if (!held) return 0;
    // The item group goes first and settles the matter: each copy from the same group counts 1,
    // any other 0. Without a group, a member of the shared limit counts its LsgLimitCnt, so two
    // copies with the value 3 use up 6. Whatever isn't a member counts only if it is the item
    // itself.
    if (item.ItemGroupId != 0) return held->ItemGroupId == item.ItemGroupId;
    if (item.LimitShareGroupId != 0)
        for (const Row<DBC_LimitShareGroup> member : DBC_LimitShareGroup::GetAll())
            if (member->LsgId == item.LimitShareGroupId && member->LsgItemId == held->ItemId)
                return member->LsgLimitCnt;
    return held->ItemId == item.ItemId;
}

int64_t CountOwned(const PlayerState& player, const DBC_ItemData& item) {
    int64_t count = 0;
    // A stack counts once for each piece in it; clothes and placed field objects are single things
    // and count once each.
    for (const auto& [itemId, stack] : player.info->stackItemInventory) count += WeightOf(itemId, item) * stack.count;
    for (const auto& [key, cloth] : player.info->dressroomItems) count += WeightOf(cloth.itemId, item);
    for (const UserFieldObject& object : player.fields->velmoraFieldObjects) count += WeightOf(object.itemId, item);
    return count;
}

int64_t CountMailed(const PlayerState& player, const DBC_ItemData& item) {
    int64_t count = 0;
    for (const PzMessage& mail : player.mails)
        for (const auto& thing : mail.items)
            count += WeightOf(std::atoi(thing.itemCode.c_str()), item) * thing.quantity;
    return count;
}

// How many more of an item the player may own. Ignores the items in the mailbox.
int64_t CountRoom(const PlayerState& player, const DBC_ItemData& item) {
    // The largest number stands for "no limit", so that callers can compare as usual without a
    // special case.
    if (!item.IsLimit) return INT64_MAX;
    // The limit depends on the player's level. The result is negative if the player already owns
    // more than the limit allows.
    return VtUtil::GetItemLimitCount(player.info->gameData->level, item.LimitCntLevelArray, item.LimitCntArray) -
           CountOwned(player, item);
}

}  // namespace

Dict<int32_t, int32_t> GetDiscounts() {
    auto discounts = Dict<int32_t, int32_t>::Empty();
    // Items that aren't on sale are left out, so a missing id means no discount.
    for (const Row<DBC_ItemData> item : DBC_ItemData::GetAll())
        if (item->SaleRate > 0) discounts.Set(item->ItemId, item->SaleRate);
    return discounts;
}

// Works out the price from the item's own data and uses the sent total only for comparison. A
// difference means that the sender reckoned with another price or rate, and the purchase is
// refused instead of charging an unexpected sum.
int32_t RequireTotal(const DBC_ItemData& item, int32_t count, int64_t sentTotal) {
    const std::optional<int32_t> total = DiscountedTotal(count, item.BuyPriceValue, item.SaleRate);
    Require(total.has_value());
    if (*total != sentTotal) throw Refusal{Ref_CmdResult::CHANGED_ITEM_DISCOUNT_RATE};
    return *total;
}

void RequireBuyable(const PlayerState& player, const DBC_ItemData& item, int64_t count) {
    // The counting functions read info, gameData and fields without checking them.
    // RequireWithinLimit and MayTake don't check either, so whoever calls those directly must make
    // sure that all three are there.
    Require(player.info && player.info->gameData && player.fields);
    const std::optional<ItemTerms> terms = ItemTerms::Of(item);
    // An item without terms is refused in the same way as one that the player hasn't unlocked.
    if (!terms || !IsOpen(player, terms->OpenDataIdArray, terms->OpenValueArray))
        throw Refusal{Ref_CmdResult::INVALID_USER_LEVEL};
    RequireWithinLimit(player, item, count);
}

// With a limit of 10, 6 owned and 3 in the mailbox, there is room for 4. At a weight of 1, buying
// one more passes (3 + 1 = 4), and buying two is refused (3 + 2 = 5).
void RequireWithinLimit(const PlayerState& player, const DBC_ItemData& item, int64_t count) {
    // Counts the items in the mailbox, too: purchases that don't fit into the bag are mailed to the player.
    if (CountMailed(player, item) + count * WeightOf(item.ItemId, item) > CountRoom(player, item))
        throw Refusal{item.LimitShareGroupId != 0 ? Ref_CmdResult::LIMIT_SHARE_GROUP_COUNT_OVER
                                                  : Ref_CmdResult::MAX_COUNT_OVER};
}

// Ignores the mailbox, so with a limit of 10, 6 owned and 3 mailed, the player may take 4, where
// RequireWithinLimit would let through only 1.
bool MayTake(const PlayerState& player, const DBC_ItemData& item, int64_t count) {
    return count * WeightOf(item.ItemId, item) <= CountRoom(player, item);
}
