/*
 * Keeps a player's market offers and the stock of the villagers' shop in the player's record.
 * CheckShopNpcGoodsList either hands over to SetShopNpcGoodsList for a new day's stock, or
 * releases the places whose wait is over. A purchase goes through ChangeShopGoodsbyBuying, which
 * leaves the refilled place in WaitStock until a later check or SetGoodsPassStockTime releases it.
 * Both ways of filling the shop choose from FindPossibleGoods, which reads the current places, so
 * outdated entries must be cleared before it is called.
 */
#include "game/devtools/localdb/LocalTrade.h"

#include "core/collections/VtKeyGenerator.h"
#include "core/settings/VtServerConstants.h"
#include "core/time/VtTimeSystem.h"
#include "core/time/VtUtilTime.h"
#include "data/indexes/VtNetGameData.h"
#include "data/rules/NpcShopTerms.h"
#include "game/devtools/localdb/LocalPlayer.h"
#include "game/devtools/localserver/LocalUsers.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/eMarketItemState.h"
#include "generated/enums/eShopNpcItemState.h"
#include "generated/net/dbitems.h"
#include "generated/net/dbplayer.h"
#include "net/VtNetRandom.h"

namespace LocalDB {

VtDBMarketItem& AddMarketItem(VtDBUser& user, int32_t itemId, int32_t itemCount, int32_t unitPrice,
                              int32_t skinColorIdA, int32_t skinColorIdB) {
    VtDBMarketItem offer;
    offer.MarketItemState = eMarketItemState::Normal;
    offer.UserID = user.Profile->UserID;
    // The new key is both a field of the offer and its key in the dictionary, so a caller can pass
    // the UniqueKey of the result to RemoveMarketItem.
    offer.UniqueKey = VtKeyGenerator::Instance().NewKey();
    offer.ItemId = itemId;
    offer.ItemCount = itemCount;
    offer.RewardUnitValue = unitPrice;
    offer.SkinColorIdA = skinColorIdA;
    offer.SkinColorIdB = skinColorIdB;
    offer.SignUpTime = VtTimeSystem::UtcNow();
    return user.Market->m_MyMarketProducts.Set(offer.UniqueKey, offer);
}

bool RemoveMarketItem(VtDBMarket& market, int64_t offerKey) { return market.m_MyMarketProducts.Remove(offerKey); }

// Each call raises the expansion by one step. With a maximum id of 5, a player at 4 moves to 5 and
// gets true, and the next call changes nothing and returns false.
bool MarketOpenSlot(VtDBMarket& market) {
    if (market.MarketExpandId >= VtNetGameData::Get().MarketExpandMaxId) return false;
    ++market.MarketExpandId;
    return true;
}

namespace {

using Goods = std::vector<Row<DBC_ShopGoods>>;

// CheatDayofWeek replaces the real weekday unless it is -1. The real weekday is that of the UTC
// date.
int32_t DayofWeek(const VtDBShopNpc& shop) {
    return shop.CheatDayofWeek != -1 ? shop.CheatDayofWeek : VtTimeSystem::UtcNow().DayOfWeek();
}

// Whether the shop can add these goods to those that it already offers this player.
bool IsPossibleAddGoods(const VtDBUser& user, const DBC_ShopGoods& goods) {
    const Dict<int32_t, VtDBShopNpcItem>& slots = user.ShopNpc->m_ShopNpcItems;
    const auto isSame = [&goods](const auto& slot) { return slot.second.ShopGoodsID == goods.ShopID; };
    // The lookup can return null for an unknown item. The test of item must stay in front, because
    // the last condition reads the item's opening conditions through it.
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(goods.ItemId, false);
    return item && (slots.IsNone() || std::ranges::none_of(slots, isSame)) &&
           IsEnoughLimitCount(user, goods.ItemId, goods.ItemValue) &&
           VtNetFunction::IsCheckOpenCondition(user, item->OpenDataIdArray, item->OpenValueArray);
}

Goods FindPossibleGoods(const VtDBUser& user) {
    Goods possible;
    if (const auto all = VtNetGameData::Get().NpcShopGoods())
        for (const Row<DBC_ShopGoods> goods : *all)
            if (IsPossibleAddGoods(user, *goods)) possible.push_back(goods);
    return possible;
}

// Picks an entry at random, using the weekday's weights, and removes it from the list. Returns null if all weights are
// 0.
Row<DBC_ShopGoods> TakeOne(Goods& possible, int32_t day) {
    // The weights stay in the same order as the list, so the drawn index fits both. A missing or
    // negative rate counts as 0 instead of dropping the entry, which would shift the indexes.
    std::vector<int32_t> weights;
    for (const Row<DBC_ShopGoods> goods : possible) {
        const int32_t* weight = goods->DailyRateArray.At(day);
        weights.push_back(weight ? std::max(0, *weight) : 0);
    }
    // This is also true for an empty list, so the draw below has at least one entry with a
    // positive weight.
    if (std::ranges::all_of(weights, [](int32_t weight) { return weight == 0; })) return nullptr;
    const auto drawn = possible.begin() + VtNetRandom::SelectChance(weights);
    const Row<DBC_ShopGoods> goods = *drawn;
    possible.erase(drawn);
    return goods;
}

// Overwrites the goods, state and end time of a place, but keeps its number in the shop.
// CheckShopNpcGoodsList compares the end time with the clock later.
void WaitFor(VtDBShopNpcItem& slot, const DBC_ShopGoods& goods) {
    slot.ShopGoodsID = goods.ShopID;
    slot.ShopNpcItemState = eShopNpcItemState::WaitStock;
    slot.StockEndTime = NpcShopTerms::StockEndTime(goods, VtTimeSystem::UtcNow().ToUnixMilliseconds());
}

}  // namespace

void CheckShopNpcGoodsList(VtDBUser& user) {
    VtDBShopNpc& shop = *user.ShopNpc;
    const Date now = VtTimeSystem::UtcNow();
    // After a full replacement there is nothing left to release, because the new goods start as
    // AvailablePurchase.
    if (shop.m_ShopNpcItems.IsNone() || shop.UpdateTime <= now) return SetShopNpcGoodsList(user);
    for (auto& [place, slot] : shop.m_ShopNpcItems)
        if (slot.ShopNpcItemState == eShopNpcItemState::WaitStock && slot.StockEndTime <= now)
            slot.ShopNpcItemState = eShopNpcItemState::AvailablePurchase;
}

void SetShopNpcGoodsList(VtDBUser& user, bool isForceUpdate) {
    VtDBShopNpc& shop = *user.ShopNpc;
    // Must come before FindPossibleGoods, which rejects goods that are already in a place.
    // Otherwise yesterday's goods could not be offered again today.
    shop.m_ShopNpcItems = Dict<int32_t, VtDBShopNpcItem>::Empty();
    if (!VtNetGameData::Get().NpcShopGoods()) return;
    const int32_t day = DayofWeek(shop);
    const auto offer = [&shop](const DBC_ShopGoods& goods) {
        // The size is read before the new entry is inserted, so places are numbered 0, 1, 2 and so
        // on without gaps.
        VtDBShopNpcItem& slot = shop.m_ShopNpcItems[int32_t(shop.m_ShopNpcItems.size())];
        slot.ShopGoodsID = goods.ShopID;
        slot.ShopNpcItemState = eShopNpcItemState::AvailablePurchase;
    };
    Goods others;
    // Goods appointed for this weekday go straight into the shop. The rest are kept for the random
    // choice below.
    for (const Row<DBC_ShopGoods> goods : FindPossibleGoods(user))
        NpcShopTerms::IsAppointed(*goods, day) ? offer(*goods) : others.push_back(goods);

    const size_t most = size_t(std::max(0, VtServerConstants::Get().SHOPNPC_MAX_GOODS_COUNT()));
    if (others.size() <= most) {
        for (const Row<DBC_ShopGoods> goods : others) offer(*goods);
    } else {
        // The appointed goods count towards the limit here. With a limit of 8, 3 appointed goods
        // and 20 others, five goods are drawn. The loop ends early if the remaining goods all have
        // weight 0 today.
        while (shop.m_ShopNpcItems.size() < most) {
            const Row<DBC_ShopGoods> drawn = TakeOne(others, day);
            if (!drawn) break;
            offer(*drawn);
        }
    }
    // A forced replacement leaves UpdateTime alone, so the daily one still happens when it was
    // due.
    if (!isForceUpdate) shop.UpdateTime = VtUtil::GetNextDailyResetTime(eStandardTime::Kst);
}

VtDBShopNpcItem* ChangeShopGoodsbyBuying(VtDBUser& user, int32_t shopGoodsId) {
    VtDBShopNpc& shop = *user.ShopNpc;
    // An id of 0 marks a place that could not be refilled, so it must not be accepted as something
    // to buy.
    if (shopGoodsId == 0 || shop.m_ShopNpcItems.IsNone()) return nullptr;
    const auto bought = std::ranges::find_if(
        shop.m_ShopNpcItems, [shopGoodsId](const auto& slot) { return slot.second.ShopGoodsID == shopGoodsId; });
    if (bought == shop.m_ShopNpcItems.end()) return nullptr;
    VtDBShopNpcItem& slot = (*bought).second;
    const int32_t day = DayofWeek(shop);
    const Row<DBC_ShopGoods> goods = DBC_ShopGoods::GetData(shopGoodsId, false);
    if (goods && NpcShopTerms::IsAppointed(*goods, day)) {
        WaitFor(slot, *goods);
        return &slot;
    }
    // Clears the place first, so that FindPossibleGoods doesn't see the bought goods as still on
    // offer and may choose them again.
    slot.ShopGoodsID = 0;
    Goods possible = FindPossibleGoods(user);
    const Row<DBC_ShopGoods> next = TakeOne(possible, day);
    // The place stays in the dictionary with id 0, and no later purchase will match it.
    if (!next) return nullptr;
    WaitFor(slot, *next);
    return &slot;
}

bool SetGoodsPassStockTime(VtDBShopNpc& shop, int32_t shopGoodsId) {
    if (shop.m_ShopNpcItems.IsNone()) return false;
    for (auto& [place, slot] : shop.m_ShopNpcItems) {
        if (slot.ShopGoodsID != shopGoodsId || slot.ShopNpcItemState != eShopNpcItemState::WaitStock) continue;
        // StockEndTime can keep its old value, because CheckShopNpcGoodsList looks at it just for
        // places in WaitStock.
        slot.ShopNpcItemState = eShopNpcItemState::AvailablePurchase;
        return true;
    }
    return false;
}

}  // namespace LocalDB
