// The exchange machine of the square and the guild's hall.
#include "data/rules/ExchangeTerms.h"
#include "engine/base/Random.h"
#include "generated/data/DBC_ExchangeItemData.h"
#include "generated/net/items.h"
#include "generated/net/player.h"
#include "generated/net/reward.h"
#include "standin/game/Checks.h"
#include "standin/game/goals/Goals.h"
#include "standin/game/player/PlayerState.h"
#include "standin/game/player/Wallet.h"
#include "standin/game/trade/Surrender.h"

namespace {

// Exchange calls this first for each item, so an item that the machine doesn't take is refused
// before its price is charged.
const DBC_ExchangeItemData& RequireRow(const ExchangeItemReq& item) {
    const Row<DBC_ExchangeItemData> row = ExchangeTerms::FindForMachine(item.itemId);
    RefuseUnless(row != nullptr, Ref_CmdResult::UNKNOWN_ITEM);
    return *row;
}

// Chooses extra items at random: at most RareItemCnt for each piece that is exchanged.
void DrawExtras(const DBC_ExchangeItemData& row, int32_t pieces, Dict<int32_t, int32_t>& extras) {
    // The columns for rates and amounts may be shorter than the column of ids. A missing rate
    // reads as 0, so that item is never drawn. A missing amount also reads as 0, and is raised to
    // 1 below.
    const auto at = [](const List<int32_t>& column, size_t i) { return i < column.size() ? column[i] : 0; };
    for (int32_t piece = 0; piece < pieces; ++piece)
        for (size_t i = 0, drawn = 0; i < row.RareItemIdArray.size() && int32_t(drawn) < row.RareItemCnt; ++i) {
            // With a rate of 30, a draw of 29 wins and a draw of 30 doesn't. Items are tried in
            // the row's order until RareItemCnt are drawn, so earlier ones have precedence.
            if (Random::Range(0, row.RareItemRateMax) >= at(row.RareItemRateArray, i)) continue;
            extras[row.RareItemIdArray[i]] += std::max(at(row.RareItemValueArray, i), 1);
            ++drawn;
        }
}

ExchangeItemRes Exchange(RequestContext& context, const ExchangeItemsReq& req) {
    Require(!req.reqList.empty() && req.reqList.size() <= ExchangeTerms::MostItems);
    UserInfo& info = InfoOf(context);
    Bag bag(info);
    ExchangeItemRes res;
    ClothesChanges& clothes = res.dressroomItemInfo.Make();
    // Charges go to this copy, which replaces the player's data only after the loop. If a later
    // item is refused, the earlier ones have cost no money.
    UserGameData wallet = *info.gameData;
    Dict<int32_t, int32_t>& rewards = res.rewardItems.Make().itemEntryMap;
    Dict<int32_t, int32_t>& extras = res.rareRewardItems.Make().itemEntryMap;
    for (const ExchangeItemReq& item : req.reqList) {
        const DBC_ExchangeItemData& row = RequireRow(item);
        RequireSurrender(context, bag, clothes, item.itemId, item.dressroomItemId, item.count);
        // The price is widened before it is multiplied: 50,000 times 50,000 is 2,500,000,000, too
        // much for an int32_t.
        if (row.ExchangePriceValue > 0)
            Charge(wallet, row.ExchangePriceType, int64_t(row.ExchangePriceValue) * item.count);
        for (const auto& [rewardId, amount] : ExchangeTerms::GetRewards(row)) rewards[rewardId] += amount * item.count;
        DrawExtras(row, item.count, extras);
    }

    // Both must be read before the wallet is written back, or the differences would all be 0.
    const UserMoney before = GetMoney(*info.gameData), after = GetMoney(wallet);
    UserMoney& used = res.usedMoney.Make();
    used.gold = before.gold - after.gold;
    used.heart = before.heart - after.heart;
    used.cashFree = before.cashFree - after.cashFree;
    used.cashPay = before.cashPay - after.cashPay;
    *info.gameData = wallet;
    TakeClothes(context, clothes);
    for (const auto* won : {&rewards, &extras})
        for (const auto& [itemId, count] : *won) {
            const GivenReward given = GivePrize(context, ToReward(itemId, count), bag, clothes);
            // The flag is set if fewer items were added than won, such as 3 of 5, and later prizes
            // don't clear it.
            res.senedMail |= given.addingUserItemResult && given.addingUserItemResult->itemCnt < count;
        }
    res.stackItemInfo = bag.Commit();
    // Read after the prizes are given, while usedMoney holds only what the machine charged.
    res.resultMoney = GetMoney(*info.gameData);

    // Goals advance only here, after everything that can refuse the exchange.
    Note(context, Ref_StepType::USE_ITEMEXCHANGE_COUNT);
    for (const ExchangeItemReq& item : req.reqList)
        Note(context, Ref_StepType::USE_ITEMEXCHANGE_ITEM_COUNT, item.itemId, item.count);
    for (const auto& [itemId, count] : extras)
        Note(context, Ref_StepType::GET_RAREITEM_FROM_ITEMEXCHANGE, itemId, count);
    return res;
}

const Rules rules{Exchange};

}  // namespace
