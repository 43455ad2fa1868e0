// The market. Players buy from each other and from simulated neighbours, who offer new goods each day. The neighbours
// also buy from players if the price is fair.
#include <charconv>
#include <random>

#include "core/collections/VtKeyGenerator.h"
#include "core/settings/VtServerConstants.h"
#include "data/rules/ItemLimit.h"
#include "data/rules/MarketPrices.h"
#include "engine/base/Format.h"
#include "engine/base/Random.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_MarketExpandData.h"
#include "generated/enums/Ref_ItemType.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/enums/Ref_PushData.h"
#include "generated/net/chat.h"
#include "generated/net/items.h"
#include "generated/net/market.h"
#include "generated/net/onlinepush.h"
#include "generated/net/player.h"
#include "net/VtNetConstants.h"
#include "standin/game/Checks.h"
#include "standin/game/goals/Goals.h"
#include "standin/game/people/Neighbours.h"
#include "standin/game/people/SecondVillage.h"
#include "standin/game/player/Accounts.h"
#include "standin/game/player/Bag.h"
#include "standin/game/player/DressRoom.h"
#include "standin/game/player/Overflow.h"
#include "standin/game/player/Wallet.h"
#include "standin/game/StandInGameServer.h"
#include "standin/game/trade/Market.h"

namespace {

// What the server remembers about one player's dealings with the neighbours. The neighbours'
// offers aren't stored but computed anew on each request, so `boughtToday` is what hides the ones
// already bought. RenewMarketAllowance clears that list, but keeps `stockedUntil`, which can reach
// several days ahead.
struct MarketRecord {
    List<Text> boughtToday;               // ids of the neighbours' sales from which this player has bought
    Dict<int32_t, int64_t> stockedUntil;  // when the neighbours' supply runs out, by item id
    RECORD_TYPE(MarketRecord)
};

}  // namespace
DESCRIBE(MarketRecord, void, FIELD(boughtToday), FIELD(stockedUntil))

namespace {

// The states of a sale. BuySale turns `onOffer` into `sold`. A sold sale stays in the seller's
// list until CompleteSale pays out the gold and removes it.
constexpr int32_t onOffer = 1, sold = 2;
constexpr size_t mostListed = 20;  // in one page of offers

// The neighbours' prices, in percent of an item's lowest allowed price. Neighbours pay at most fairPrice, and ask
// between lowestAskedPrice and highestAskedPrice. tests/content/EconomyTest.cpp checks that players can't make a profit
// by buying goods, crafting with them and selling the result.
constexpr int64_t fairPrice = 140, lowestAskedPrice = 260, highestAskedPrice = 400;
// The shortest wait is for goods at the lowest allowed price, the longest for goods at exactly the
// fair price.
constexpr int64_t shortestWait = 60'000, longestWait = 600'000;  // milliseconds
// Each day, the neighbours use up `usedADay` units of every item.
constexpr int64_t dayLength = 86'400'000, usedADay = 40;

// Returns null for an unknown item as well as for one that is hidden or can't be traded, so
// callers needn't tell these cases apart.
Row<DBC_ItemData> FindTradeable(int32_t itemId) {
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(itemId, false);
    return item && item->IsTrade && item->IsShow ? item : nullptr;
}

// Rounds up to whole gold and never exceeds the item's highest allowed price. With a minimum of 7,
// 140 percent gives (980 + 99) / 100 = 10.
int32_t PriceAt(const DBC_ItemData& item, int64_t percent) {
    const MarketPrices::Range range = MarketPrices::GetRange(item);
    return int32_t(std::min<int64_t>((range.minimum * percent + 99) / 100, range.maximum));
}

int64_t TotalOf(const UserMarketSale& sale) { return sale.itemCount * sale.itemPrice; }

// The result points into the seller's list, so it must not be used after a sale is added to or
// removed from that list.
UserMarketSale* FindSale(PlayerState& seller, const Text& saleId) {
    const auto sale = std::ranges::find(seller.sales, saleId, &UserMarketSale::saleId);
    return sale == seller.sales.end() ? nullptr : &*sale;
}

void RemoveSale(PlayerState& seller, const Text& saleId) {
    std::erase_if(seller.sales, [&](const UserMarketSale& sale) { return sale.saleId == saleId; });
}

// Changes only the sale object it is given. BuySale passes a copy, and must write it back to the
// seller's list itself.
void MarkSold(RequestContext& context, UserMarketSale& sale, const UserProfile& buyer) {
    sale.state = sold;
    sale.buyerId = buyer.playerId;
    VtOnlinePush_Market push;
    push.saleId = sale.saleId;
    push.buyerId = buyer.playerId;
    push.buyerNickname = buyer.nickname;
    push.buyerProfileUrl = buyer.profileUrl;
    context.PushOnline(sale.sellerId, Ref_PushData::MARKET_PUSH_NOTICE, push);
}

// How long the neighbours need to use up the goods, in milliseconds. One unit lasts 86'400'000 /
// 40 = 2'160'000, or 36 minutes, so 10 units last 6 hours.
int64_t GetUseTime(const UserMarketSale& sale) { return sale.itemCount * dayLength / usedADay; }

// Schedules a neighbour's purchase of the player's goods. Cheap goods sell sooner, and overpriced goods never sell. If
// the neighbours have plenty of an item, they buy no more of it until only a day's supply is left.
void AwaitNeighbour(RequestContext& context, const DBC_ItemData& item, const UserMarketSale& sale) {
    // `fair` can equal `lowest` if the item's price range is narrow, because PriceAt caps it at
    // the maximum. The std::max in the division below then prevents a division by zero.
    const int64_t lowest = MarketPrices::GetRange(item).minimum, fair = FairPrice(item);
    if (sale.itemPrice > fair) return;
    // The wait grows linearly with the price. If the lowest price is 100 and the fair one 140,
    // goods for 120 wait 60'000 + 540'000 * 20 / 40 = 330'000 milliseconds.
    const int64_t wait =
        shortestWait + (longestWait - shortestWait) * (sale.itemPrice - lowest) / std::max<int64_t>(fair - lowest, 1);
    int64_t& stockedUntil = context.player.Own<MarketRecord>().stockedUntil[item.ItemId];
    // The later of two times counts: the end of the wait, or one day before the supply runs out.
    // If the supply lasts three more days, the purchase happens in two days.
    const int64_t time = std::max(context.now.ToUnixMilliseconds() + wait, stockedUntil - dayLength);
    // New goods extend the supply from its old end. If it has run out before the purchase, they
    // extend it from the time of the purchase instead, so that an idle period doesn't count as
    // supply.
    stockedUntil = std::max(stockedUntil, time) + GetUseTime(sale);
    // The neighbour buys with the same request as a player. The purchase isn't withdrawn if the
    // sale is cancelled or sold to somebody else first: FindOffer then finds no such offer and
    // refuses it.
    BuySaleReq purchase;
    purchase.saleId = sale.saleId;
    const std::vector<Text> neighbours = ListBusyNeighbours();
    context.server.ActAt(Date::FromUnixMilliseconds(time), neighbours[Random::Index(neighbours.size())], purchase);
}

// The neighbours don't get the goods of a cancelled sale. So they need new goods sooner.
void ForgetNeighbour(RequestContext& context, const UserMarketSale& sale) {
    // Takes back exactly what AwaitNeighbour added. That is why the price condition must match the
    // one there: an overpriced sale never extended the supply.
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(sale.itemId, false);
    int64_t* stockedUntil = context.player.Own<MarketRecord>().stockedUntil.Find(sale.itemId);
    if (item && stockedUntil && sale.itemPrice <= FairPrice(*item)) *stockedUntil -= GetUseTime(sale);
}

bool IsBought(RequestContext& context, const UserMarketSale& sale) {
    return context.player.Own<MarketRecord>().boughtToday.Contains(sale.saleId);
}

// The neighbours' sales of an item. The list stays the same all day, even when the player buys from it. The id of each
// sale begins with the item's id.
List<UserMarketSale> GetNeighbourSales(RequestContext& context, const DBC_ItemData& item) {
    // The day comes from the player's daily reset, not from the clock, so the offers change
    // together with the player's other daily things.
    const int64_t day = InfoOf(context).gameData->dailyResetTime / 86'400'000;
    // The same day and item give the same seed, and so the same numbers. Adding, removing or
    // reordering calls of `dice` changes the offers, even in the middle of a day.
    std::mt19937 dice(uint32_t(day * 1'000'003 + item.ItemId));
    const bool isMaterial = item.ItemType == Ref_ItemType::MATERIALITEM;
    // Materials get 3 to 6 offers, other items 0 to 2.
    const size_t first = dice(), offers = isMaterial ? 3 + dice() % 4 : dice() % 3;
    List<UserMarketSale> sales;
    for (size_t i = 0; i < offers; ++i) {
        UserMarketSale sale;
        // The parts are item, day and index. FindOffer reads the item's id back from the start.
        // Because of the day, an id from yesterday matches none of today's offers.
        sale.saleId = Format("{0}-{1}-{2}", item.ItemId, day, int32_t(i));
        // Counting on from a random neighbour gives each offer a different seller, as long as
        // there are at least as many neighbours as offers.
        sale.sellerId = GetNeighbours()[(first + i) % GetNeighbours().size()];
        sale.state = onOffer;
        sale.itemId = item.ItemId;
        sale.itemCount = isMaterial ? 1 + int32_t(dice() % 20) : 1;
        // The percentage is between 260 and 399, as the remainder never reaches the upper bound.
        sale.itemPrice = PriceAt(item, lowestAskedPrice + int64_t(dice() % (highestAskedPrice - lowestAskedPrice)));
        sales.push_back(sale);
    }
    return sales;
}

// Everybody else's sales of an item, the cheapest first.
List<UserMarketSale> GetOffers(RequestContext& context, int32_t itemId) {
    const Row<DBC_ItemData> item = FindTradeable(itemId);
    if (!item) return {};
    // Bought offers are removed only after the whole list is made. Skipping them while rolling the
    // dice would change the remaining offers.
    List<UserMarketSale> offers = GetNeighbourSales(context, *item);
    std::erase_if(offers, [&](const UserMarketSale& sale) { return IsBought(context, sale); });
    for (const auto& [playerId, player] : context.players.All())
        for (const UserMarketSale& sale : player.sales)
            if (&player != &context.player && sale.itemId == itemId && sale.state == onOffer) offers.push_back(sale);
    // A stable sort keeps offers with equal prices in the same order from one request to the next,
    // which GetSalesByItemId needs for its pages.
    std::ranges::stable_sort(offers, {}, &UserMarketSale::itemPrice);
    return offers;
}

void AddProfile(RequestContext& context, Dict<Text, UserBriefProfile>& profiles, const Text& playerId) {
    if (const std::optional<UserProfile> profile = FindProfile(context, playerId)) profiles.Set(playerId, *profile);
}

// Charges the price and gives the player the goods of a sale. A stack that doesn't fit into the bag comes by mail.
// Neighbours pay but get no goods, because the goods would fill up their bags.
template <class RES>
RES PayAndDeliver(RequestContext& context, const UserMarketSale& sale, int64_t price) {
    // Serves both BuySale and CancelMySale. For a cancelled sale, the price is the fee and the
    // goods go back to their owner.
    UserInfo& info = InfoOf(context);
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(sale.itemId, false);
    Require(item != nullptr);
    const bool isKept = !IsNeighbour(context.player.playerId);
    // This must come before the charge, so that a player without a free slot doesn't pay. Stacks
    // need no such check, because they can come by mail.
    if (isKept && item->IsUnique && item->UseSlot && CountFreeDressSlots(info) < 1)
        throw Refusal{Ref_CmdResult::MARKET_DRESSROOM_IS_FULL};
    Charge(*info.gameData, Ref_PriceType::GOLD, price);
    RES res;
    res.money = GetMoney(*info.gameData);
    if (!isKept) return res;
    if (item->IsUnique) {
        // The clothes are stored as a new dressroom item, so the colours must be copied from the
        // sale to keep their look.
        UserDressroomItem& clothes = StoreCloth(info, sale.itemId);
        clothes.skinColorIdA = sale.skinColorIdA;
        clothes.skinColorIdB = sale.skinColorIdB;
        res.addedDressroomItem = clothes;
        return res;
    }
    Bag bag(info);
    res.sendPost = !GiveStack(context, bag, sale.itemId, sale.itemCount);
    bag.Commit();
    // Read after Commit, so that it includes the new goods. It is the player's whole stack of the
    // item, not just the amount bought.
    if (!res.sendPost) res.addedStackItem = info.stackItemInventory[sale.itemId];
    return res;
}

GetMySalesRes GetMySales(RequestContext& context, const GetMySalesReq&) {
    GetMySalesRes res;
    res.userMarketId = InfoOf(context).gameData->userMarketId;
    res.sales = context.player.sales;
    for (const UserMarketSale& sale : res.sales) AddProfile(context, res.salesProfileInfo, sale.buyerId);
    return res;
}

// Moves the goods from the player into the sale, which keeps them until they are sold or given
// back. Also fills in the colours of clothes, which the request doesn't contain.
void TakeGoods(UserInfo& info, const DBC_ItemData& item, UserMarketSale& sale) {
    if (!item.IsUnique) {
        Require(sale.dressroomItemId == 0 &&
                sale.itemCount <= std::max(VtUtil::GetStackSize(item), VtNetConstants::Market_SignUp_MinCount));
        Bag bag(info);
        bag.Take(sale.itemId, sale.itemCount);
        bag.Commit();
        return;
    }
    Require(sale.itemCount == 1);
    // The request names both the piece of clothing and its kind of item. They must agree, because
    // the price range was checked for the kind of item.
    const UserDressroomItem* clothes = info.dressroomItems.Find(sale.dressroomItemId);
    if (!clothes || clothes->itemId != sale.itemId) throw Refusal{Ref_CmdResult::NOT_ENOUGH_ITEM};
    if (clothes->isEquip || clothes->avatarId != 0) throw Refusal{Ref_CmdResult::MARKET_DRESSROOMITEM_EQUIPED};
    sale.skinColorIdA = clothes->skinColorIdA;
    sale.skinColorIdB = clothes->skinColorIdB;
    // Remove comes last, as `clothes` points at the entry that it deletes.
    info.dressroomItems.Remove(sale.dressroomItemId);
}

RegisterSaleRes RegisterSale(RequestContext& context, const RegisterSaleReq& req) {
    UserInfo& info = InfoOf(context);
    const Row<DBC_ItemData> item = FindTradeable(req.itemId);
    const Row<DBC_MarketExpandData> stall = DBC_MarketExpandData::GetData(info.gameData->userMarketId, false);
    // Sold goods also take up a place in the stall until the player collects the gold with
    // CompleteSale.
    Require(item && stall && req.itemCount > 0 && std::ssize(context.player.sales) < stall->MaxCnt);
    const MarketPrices::Range range = MarketPrices::GetRange(*item);
    Require(req.itemPrice >= range.minimum && req.itemPrice <= range.maximum);

    RegisterSaleRes res;
    UserMarketSale& sale = res.sale.Make();
    sale.saleId = std::to_string(VtKeyGenerator::Instance().NewKey());
    sale.sellerId = context.player.playerId;
    sale.state = onOffer;
    sale.itemId = req.itemId;
    sale.itemPrice = req.itemPrice;
    sale.itemCount = req.itemCount;
    sale.dressroomItemId = req.dressroomItemId;
    // Must run before the sale is put in the list: it may still refuse the request, and it sets
    // the colours that the stored copy needs.
    TakeGoods(info, *item, sale);
    context.player.sales.push_back(sale);
    Note(context, Ref_StepType::MARKET_SELL, sale.itemId);
    Note(context, Ref_StepType::MARKET_SELL_ITEM, sale.itemId, sale.itemCount);
    AwaitNeighbour(context, *item, sale);
    return res;
}

// Returns a copy, because CancelMySale and CompleteSale remove the sale from the list while they
// still use it.
UserMarketSale GetOwnSale(RequestContext& context, const Text& saleId) {
    const UserMarketSale* sale = FindSale(context.player, saleId);
    if (!sale) throw Refusal{Ref_CmdResult::MARKET_NOT_FOUND_CONTENTS};
    return *sale;
}

CancelMySaleRes CancelMySale(RequestContext& context, const CancelMySaleReq& req) {
    const UserMarketSale sale = GetOwnSale(context, req.saleId);
    if (sale.state != onOffer) throw Refusal{Ref_CmdResult::SOCIAL_ALREADY_COMPLETE_SALE};
    // The fee is charged before the sale is removed. If PayAndDeliver refuses, the sale stays on
    // offer.
    CancelMySaleRes res = PayAndDeliver<CancelMySaleRes>(context, sale, MarketPrices::GetCancelFee(TotalOf(sale)));
    ForgetNeighbour(context, sale);
    RemoveSale(context.player, sale.saleId);
    return res;
}

CompleteSaleRes CompleteSale(RequestContext& context, const CompleteSaleReq& req) {
    UserGameData& wallet = *InfoOf(context).gameData;
    const UserMarketSale sale = GetOwnSale(context, req.saleId);
    Require(sale.state == sold);
    // The seller gets the gold here, not when the buyer pays. The commission is taken from the
    // total price.
    Earn(wallet, Ref_PriceType::GOLD, TotalOf(sale) - MarketPrices::GetCommission(TotalOf(sale)));
    RemoveSale(context.player, sale.saleId);
    CompleteSaleRes res;
    res.money = GetMoney(wallet);
    res.sale = sale;
    Note(context, Ref_StepType::MARKET_SELL_FINISH, sale.itemId);
    return res;
}

ExpandSaleTableRes ExpandSaleTable(RequestContext& context, const ExpandSaleTableReq&) {
    UserGameData& data = *InfoOf(context).gameData;
    // The stall's sizes are numbered without gaps, so the next size is one id further. At the
    // largest size there is no such row, and the request is refused.
    const Row<DBC_MarketExpandData> next = DBC_MarketExpandData::GetData(data.userMarketId + 1, false);
    Require(next != nullptr);
    Charge(data, next->BuyPriceType, next->BuyPriceValue);
    ExpandSaleTableRes res;
    res.userMarketId = data.userMarketId = next->MarketId;
    res.money = GetMoney(data);
    return res;
}

GetRecentMarketSaleSummaryRes GetRecentPrice(RequestContext&, const GetRecentMarketSaleSummaryReq& req) {
    const Row<DBC_ItemData> item = FindTradeable(req.itemId);
    Require(item != nullptr);
    GetRecentMarketSaleSummaryRes res;
    res.itemId = req.itemId;
    // This isn't worked out from past sales. It is the highest price at which neighbours still
    // buy.
    res.popularPrice = FairPrice(*item);
    return res;
}

SearchSaleSummaryRes SearchSaleSummary(RequestContext& context, const SearchSaleSummaryReq& req) {
    Require(std::ssize(req.itemIds) <= VtServerConstants::Get().MARKET_ITEM_LIMIT());
    SearchSaleSummaryRes res;
    // Starts as an empty list rather than a missing one. Items without offers are left out of it.
    res.summarys = List<SaleSummaryInfo>::Empty();
    for (const int32_t itemId : req.itemIds)
        if (const size_t count = GetOffers(context, itemId).size())
            res.summarys.push_back({.itemId = itemId, .saleCount = int32_t(count)});
    return res;
}

GetSalesByItemIdRes GetSalesByItemId(RequestContext& context, const GetSalesByItemIdReq& req) {
    Require(req.offset >= 0);
    GetSalesByItemIdRes res;
    res.sales = List<UserMarketSale>::Empty();
    int32_t skipped = 0;
    for (const UserMarketSale& sale : GetOffers(context, req.itemId)) {
        // The order of the conditions matters: offers with too few items don't count towards the
        // offset. With an offset of 20, the first 20 suitable offers are skipped, and the 21st to
        // 40th are listed.
        if (sale.itemCount < req.itemCount || skipped++ < req.offset || res.sales.size() >= mostListed) continue;
        res.sales.push_back(sale);
        AddProfile(context, res.salesProfileInfo, sale.sellerId);
    }
    return res;
}

// Looks through the other players' sales first, then the neighbours'. The player's own sales are
// left out, so nobody can buy from themselves.
UserMarketSale FindOffer(RequestContext& context, const Text& saleId) {
    for (const auto& [playerId, player] : context.players.All())
        for (const UserMarketSale& sale : player.sales)
            if (&player != &context.player && sale.saleId == saleId && sale.state == onOffer) return sale;
    int32_t itemId = 0;
    // Reads digits up to the first dash, so "1041-20000-0" gives 1041. If the id doesn't begin
    // with a number, `itemId` stays 0.
    std::from_chars(saleId.data(), saleId.data() + saleId.size(), itemId);
    for (const UserMarketSale& sale : GetOffers(context, itemId))
        if (sale.saleId == saleId) return sale;
    throw Refusal{Ref_CmdResult::SOCIAL_ALREADY_COMPLETE_SALE};
}

// Runs for players and for neighbours, whose purchases AwaitNeighbour schedules. All refusals must
// come before the goods and the gold change hands.
BuySaleRes BuySale(RequestContext& context, const BuySaleReq& req) {
    UserInfo& info = InfoOf(context);
    if (info.marketUseLimitCount <= 0) throw Refusal{Ref_CmdResult::MARKET_OVER_USE_LIMIT};
    UserMarketSale sale = FindOffer(context, req.saleId);
    RefuseUnless(MayPay(context.player, sale.sellerId), Ref_CmdResult::OPEN_CONDITION_FAIL);
    BuySaleRes res = PayAndDeliver<BuySaleRes>(context, sale, TotalOf(sale));
    // Counted only after PayAndDeliver, so a refused purchase doesn't use up the allowance.
    res.userMarketUseLimitCount = --info.marketUseLimitCount;
    MarkSold(context, sale, info.profile.Make());
    res.sale = sale;
    // A neighbour's sale is stored nowhere, so its id is noted to hide it for the rest of the day.
    // A player's sale is updated in the seller's own list.
    if (IsNeighbour(sale.sellerId)) {
        context.player.Own<MarketRecord>().boughtToday.push_back(sale.saleId);
    } else {
        PlayerState& seller = context.players.Get(sale.sellerId);
        *FindSale(seller, sale.saleId) = sale;
        // The request runs for the buyer, so the change to the seller's state must be reported
        // separately.
        context.players.MarkChanged(seller);
    }
    Note(context, Ref_StepType::MARKET_BUY, sale.itemId);
    Note(context, Ref_StepType::MARKET_BUY_ITEM, sale.itemId, sale.itemCount);
    return res;
}

GetUserMarketUseLimitCountRes GetAllowance(RequestContext& context, const GetUserMarketUseLimitCountReq&) {
    GetUserMarketUseLimitCountRes res;
    res.userMarketUseLimitCount = InfoOf(context).marketUseLimitCount;
    return res;
}

const Rules rules{GetMySales,     RegisterSale,      CancelMySale,     CompleteSale, ExpandSaleTable,
                  GetRecentPrice, SearchSaleSummary, GetSalesByItemId, BuySale,      GetAllowance};
// RegisterSale needs a stall and BuySale a positive allowance, so a new account gets both at the
// start.
const StartsWith allowance(Account::New, RenewMarketAllowance), stall(Account::New, OpenStall);

}  // namespace

int32_t FairPrice(const DBC_ItemData& item) { return PriceAt(item, fairPrice); }

int32_t LowestAskedPrice(const DBC_ItemData& item) { return PriceAt(item, lowestAskedPrice); }

void OpenStall(RequestContext& context) {
    int32_t& step = InfoOf(context).gameData->userMarketId;
    // Takes the first size that has no price type, meaning it isn't for sale. A stall that the
    // player already has is left as it is.
    for (const Row<DBC_MarketExpandData> size : DBC_MarketExpandData::GetAll())
        if (step == 0 && size->BuyPriceType == Ref_PriceType::DEFAULT) step = size->MarketId;
}

void RenewMarketAllowance(RequestContext& context) {
    InfoOf(context).marketUseLimitCount = VtServerConstants::Get().MARKET_USE_LIMIT();
    context.player.Own<MarketRecord>().boughtToday.clear();
}

// For a player, this includes goods that are sold but not yet collected. For a neighbour, the
// stall is put together from today's offers of all items.
List<UserMarketSale> GetStall(RequestContext& context, const PlayerState& seller) {
    if (!IsNeighbour(seller.playerId)) return seller.sales;
    List<UserMarketSale> all;
    for (const Row<DBC_ItemData> item : DBC_ItemData::GetAll()) {
        if (!item->IsTrade || !item->IsShow) continue;
        for (const UserMarketSale& sale : GetNeighbourSales(context, *item))
            if (sale.sellerId == seller.playerId) all.push_back(sale);
    }
    const Row<DBC_MarketExpandData> size = DBC_MarketExpandData::GetData(seller.info->gameData->userMarketId, true);
    // A neighbour's stall shows at most one sale fewer than it has room for.
    const size_t shown = std::min(all.size(), size_t(size ? size->MaxCnt - 1 : 0));
    List<UserMarketSale> sales = List<UserMarketSale>::Empty();
    // Picks sales spread evenly over all items: with 12 sales and 5 shown, those at 0, 2, 4, 7 and
    // 9. Bought ones are dropped only after the choice, so they leave a gap instead of shifting
    // the others.
    for (size_t i = 0; i < shown; ++i)
        if (const UserMarketSale& sale = all[i * all.size() / shown]; !IsBought(context, sale)) sales.push_back(sale);
    return sales;
}
