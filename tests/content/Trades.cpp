/*
 * Turns the game's data tables into a flat list of trades, then searches that list for a way to
 * make gold out of gold. Building a `TradeList` reads the tables and writes down what a player
 * gives and gets on average, with currencies and pets expressed as item ids so that one map type
 * covers them. `FindCircle` then keeps a lowest cost and a highest worth in gold for each item it
 * meets, and passes over the trades until these settle. A trade whose results are worth more than
 * its inputs cost closes a profitable circle, and `Describe` explains it.
 */
#include "tests/content/Trades.h"

#include <cmath>
#include <limits>
#include <numeric>

#include "data/rules/BoxGroups.h"
#include "data/rules/Discount.h"
#include "data/rules/ExchangeTerms.h"
#include "data/rules/ExpeditionPoints.h"
#include "data/rules/FarmMath.h"
#include "data/rules/ItemGrade.h"
#include "data/rules/ItemSelling.h"
#include "data/rules/ItemTerms.h"
#include "data/rules/MarketPrices.h"
#include "data/rules/RequestTerms.h"
#include "data/rules/SeasonRewards.h"
#include "engine/base/Format.h"
#include "generated/data/DBC_BoxData.h"
#include "generated/data/DBC_BuffDesc.h"
#include "generated/data/DBC_CraftingData.h"
#include "generated/data/DBC_ExchangeItemData.h"
#include "generated/data/DBC_LBGoods.h"
#include "generated/data/DBC_LuckyBoxInfo.h"
#include "generated/data/DBC_PetData.h"
#include "generated/data/DBC_PetFoodType.h"
#include "generated/data/DBC_PresentShopInfo.h"
#include "generated/data/DBC_ReformItemData.h"
#include "generated/data/DBC_RequestData.h"
#include "generated/data/DBC_SeasonShopSetInfo.h"
#include "generated/data/DBC_SeasonShopSetItem.h"
#include "generated/data/DBC_ShopGoods.h"
#include "generated/data/DBC_ShopSetInfo.h"
#include "generated/data/DBC_ShopSetItem.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/enums/Type_BuffType.h"
#include "generated/enums/Type_ItemUseAloneType.h"
#include "generated/enums/Type_LBBuyPriceType.h"
#include "generated/enums/Type_ShopType.h"
#include "standin/game/goals/RequestBoard.h"
#include "standin/game/trade/Market.h"

namespace {

using Goods = Trade::Goods;

// These are item ids, so an amount of money sits in `Goods` beside ordinary items and gets a price
// the same way. Gold is the exception: `FindCircle` measures everything in it and keeps its price
// at 1.
constexpr int32_t gold = 101, gems = 102, hearts = 103, mileage = 105, badges = 106, starJewels = 107;
// Ordinary item ids must stay below this offset, or a pet and an item would share one price.
constexpr int32_t pets = 1'000'000;  // in Goods, the item id of a pet is `pets + PetId`

int32_t ItemOf(Ref_PriceType currency) {
    // A currency that is absent from this map makes `at` throw, so a new one has to be added here
    // before a table may use it.
    static const std::map<Ref_PriceType, int32_t> items{
        {Ref_PriceType::GOLD, gold},      {Ref_PriceType::CASH, gems},     {Ref_PriceType::HEART, hearts},
        {Ref_PriceType::MPOINT, mileage}, {Ref_PriceType::DBADGE, badges}, {Ref_PriceType::STARJEWEL, starJewels}};
    return items.at(currency);
}

// Ids and counts of 0 or less are dropped, so empty table columns can be passed in without a
// check. A repeated id adds to the amount already there. NaN fails the comparison too and is
// dropped.
void Add(Goods& goods, int32_t itemId, double count) {
    if (itemId > 0 && count > 0) goods[itemId] += count;
}

// Pairs the lists by position and stops at the end of the shorter one, so surplus entries are
// ignored.
void Add(Goods& goods, const List<int32_t>& itemIds, const List<int32_t>& counts, double times = 1) {
    for (size_t i = 0; i < std::min(itemIds.size(), counts.size()); ++i) Add(goods, itemIds[i], counts[i] * times);
}

// `goods` is a copy, so the caller's map stays as it was. What comes from `more` passes through
// `Add`, so a `times` of 0 or a bonus with item id 0 contributes nothing.
Goods Sum(Goods goods, const Goods& more, double times = 1) {
    for (const auto& [itemId, count] : more) Add(goods, itemId, count * times);
    return goods;
}

class TradeList {
public:
    TradeList() {
        for (const Row<DBC_ItemData> item : DBC_ItemData::GetAll())
            if (item->IsShow) AddItem(*item);
        AddShops();
        AddWorkbenches();
        for (const Row<DBC_FarmData> farm : DBC_FarmData::GetAll())
            if (farm->PassPriceValue > 0) AddHurriedHarvest(*farm);
        for (const Row<DBC_LuckyBoxInfo> box : DBC_LuckyBoxInfo::GetAll())
            if (box->IsShow && !box->IsTestData) AddCapsules(*box);
        for (const Row<DBC_RequestData> request : DBC_RequestData::GetAll())
            Add("request", request->RequestId, {{request->RequestItemId, request->RequestItemValue}},
                {{gold, request->RewStatusValue1}});
        for (const ExpeditionKind kind : {ExpeditionKind::Voyage, ExpeditionKind::Balloon}) AddExpeditions(kind);
        AddPets();
        for (const Row<DBC_ExchangeItemData> rule : DBC_ExchangeItemData::GetAll()) {
            // The member `Add` hides the free functions of the same name, so filling a `Goods` map
            // inside this class needs `::Add`.
            Goods gives{{rule->ItemId, 1}}, gets;
            ::Add(gives, ItemOf(rule->ExchangePriceType), rule->ExchangePriceValue);
            ::Add(gets, rule->RewItemIdArray, rule->RewItemValueArray);
            AddFinds(gets, *rule);
            Add("exchange", rule->ItemId, gives, gets);
            // The exchange above is listed for each rule, but the donation needs a guild entry for
            // the item as well.
            if (!ExchangeTerms::FindForGuild(rule->ItemId)) continue;
            constexpr double bestPosition = 1.06;  // the best position in a guild brings 6 percent more badges
            Add("donation", rule->ItemId, {{rule->ItemId, 1}},
                {{badges, ExchangeTerms::GetBadges(*DBC_ItemData::GetData(rule->ItemId, true)) * bestPosition}});
        }
    }

    std::vector<Trade> trades;

private:
    // A trade with nothing on one side is left out. With no inputs its cost would be 0, and
    // `FindCircle` would report it as a profit as soon as its results had a worth.
    void Add(const char* kind, int32_t id, const Goods& gives, const Goods& gets) {
        if (!gives.empty() && !gets.empty()) trades.push_back({Format("{0} {1}", kind, id), gives, gets});
    }

    // Adds an item's trades: a player can sell it, buy it from neighbours, serve it or unpack it.
    void AddItem(const DBC_ItemData& item) {
        const Goods one{{item.ItemId, 1}};
        if (IsSellable(item)) Add("sale", item.ItemId, one, {{gold, item.SellPriceValue}});
        if (item.IsTrade) {
            constexpr int32_t stack = 99;
            // The 64-bit type matters: 99 pieces at 30,000,000 gold make 2,970,000,000, which is
            // more than an int32_t can hold. The commission is taken from the price of the whole
            // stack. For example, at 10 gold each and a commission of 50, the seller keeps 940, or
            // about 9.49 per piece, so a neighbour's price below that would close a circle.
            const int64_t price = stack * int64_t(FairPrice(item));
            Add("stall", item.ItemId, {{item.ItemId, stack}}, {{gold, price - MarketPrices::GetCommission(price)}});
            Add("neighbour", item.ItemId, {{gold, LowestAskedPrice(item)}}, one);
            constexpr int32_t asked = 10;  // the most units that one request on the board can ask for
            const int64_t unitPrice = LowestRequestPrice(item);
            // The fee is paid once for the whole request, so `FindCircle` spreads it over the ten
            // units when it works out the cost of one.
            Add("own request", item.ItemId, {{gold, asked * unitPrice + RequestTerms::GetFee(item, asked, unitPrice)}},
                {{item.ItemId, asked}});
        }
        if (item.Eatable) {
            // Hearts are multiplied by `EatableCnt`, but a bonus is counted once for the item. For
            // example, 5 hearts with an `EatableCnt` of 4 and a bonus of 3 hearts make 23. The
            // list of bonus types must be at least as long as the list of values, which sets the
            // loop's length.
            Goods left{{hearts, double(item.EatFriendRewHeartCnt) * item.EatableCnt}};
            for (size_t i = 0; i < item.EFBonusRewPriceValueListArray.size(); ++i)
                ::Add(left, ItemOf(item.EFBonusRewPriceTypeListArray[i]), item.EFBonusRewPriceValueListArray[i]);
            Add("meal", item.ItemId, one, left);
        }
        const Row<DBC_BoxData> box = item.BoxId > 0 ? DBC_BoxData::GetData(item.BoxId, true) : nullptr;
        if (!box) return;
        Goods contents;
        for (const BoxGroup& group : GetRandomGroups(*box)) {
            // Rates are weights within their own group, and a group stands for one draw, so they
            // are divided by the group's sum. For example, 1 piece at rate 30 and 4 pieces at rate
            // 10 give 0.75 and 1 on average. The groups' averages add up.
            double rates = 0;
            for (const BoxEntry& entry : group.entries) rates += entry.rate;
            for (const BoxEntry& entry : group.entries) ::Add(contents, entry.itemId, entry.count * entry.rate / rates);
        }
        // Without random groups `contents` is empty and this trade is dropped. Choices become
        // separate trades instead of an average, because a player would pick the most valuable one
        // and an average would hide it.
        Add("box", item.ItemId, one, contents);
        // Simplified: a player who may choose several things takes the same thing each time.
        for (const BoxEntry& entry : GetChoices(*box))
            Add("choice of", item.ItemId, one, {{entry.itemId, double(entry.count) * GetChoiceCount(*box)}});
    }

    void AddShops() {
        for (const Row<DBC_ShopGoods> goods : DBC_ShopGoods::GetAll()) {
            const Row<DBC_ItemData> item = DBC_ItemData::GetData(goods->ItemId, false);
            if (!item || goods->ShopType == Type_ShopType::ROOMSHOP || goods->IsTestData) continue;
            const std::optional<ItemTerms> terms = ItemTerms::Of(*item);
            const int32_t price = DiscountedTotal(goods->ItemValue, terms->BuyPriceValue, item->SaleRate).value();
            Goods gets{{gold, item->GetGoldValue},
                       {gems, item->GetPayCashValue + item->GetFreeCashValue},
                       {hearts, item->GetHeartValue},
                       {starJewels, item->GetStarJewelValue}};
            // The literal above keeps amounts of 0, which `::Add` would have dropped. They have to
            // go, because `FindCircle` divides by the count and because a map of zeros would not
            // count as empty.
            std::erase_if(gets, [](const auto& amount) { return amount.second == 0; });
            ::Add(gets, item->GetItemIdArray, item->GetItemValueArray);
            if (item->GetPetId > 0) ::Add(gets, pets + item->GetPetId, 1);
            // The contents collected above apply to the money shop. Elsewhere the player receives
            // the item itself, and trades such as "sale" or "box" tell what it is good for.
            if (goods->ShopType != Type_ShopType::MONEYSHOP) gets = {{goods->ItemId, goods->ItemValue}};
            Add("goods", goods->ShopID, {{ItemOf(terms->BuyPriceType), price}}, gets);
        }
        for (const Row<DBC_PresentShopInfo> gift : DBC_PresentShopInfo::GetAll())
            if (gift->IsShow)  // hidden gifts come only from neighbours
                Add("gift", gift->PresentShopId, {{ItemOf(Ref_PriceType(gift->BuyPriceType)), gift->BuyPriceValue}},
                    Sum({{gift->PresentItemId, gift->PresentItemValue}}, {{gift->BonusItemId, gift->BonusItemValue}}));
        for (const Row<DBC_ShopSetInfo> set : DBC_ShopSetInfo::GetAll()) {
            Goods pieces;
            // A set is sold as a whole, so its pieces share one trade. `FindCircle` finds the cost
            // of a piece by taking the worth of the other pieces off the price of the set.
            for (const Row<DBC_ShopSetItem> piece : DBC_ShopSetItem::GetAll())
                if (piece->ShopSetId == set->ShopSetId) ::Add(pieces, piece->ItemId, piece->ItemValue);
            Add("set", set->ShopSetId,
                {{ItemOf(set->BuyPriceType), DiscountedPrice(set->BuyPriceValue, set->SaleRate)}}, pieces);
        }
        for (const Row<DBC_SeasonShopSetItem> piece : DBC_SeasonShopSetItem::GetAll()) {
            const int32_t price = DBC_ItemData::GetData(piece->ItemId, true)->BuyPriceValue;
            const int32_t saleRate = DBC_SeasonShopSetInfo::GetData(piece->SeasonSetId, true)->SaleRate;
            Add("piece of the season", piece->SetItemIndex, {{gems, PiecePrice(price, saleRate)}},
                {{piece->ItemId, 1}});
        }
    }

    void AddWorkbenches() {
        for (const Row<DBC_CraftingData> recipe : DBC_CraftingData::GetAll()) {
            if (recipe->IsReform) continue;
            Goods gives, gets;
            ::Add(gives, ItemOf(recipe->CraftPriceType), recipe->CraftPriceValue);
            ::Add(gives, recipe->ReqItemIdArray, recipe->ReqItemValueArray);
            ::Add(gets, recipe->GetItemIdArray, recipe->GetItemValueArray);
            AddFinds(gets, *recipe);
            Add("recipe", recipe->CraftId, gives, gets);
        }
        for (const Row<DBC_ReformItemData> reform : DBC_ReformItemData::GetAll()) {
            // A reform consumes the same item one grade lower, whose id is smaller by
            // `ReformGradeStep`. Higher grades therefore form a chain, and the cost of one grade
            // feeds into the next.
            Goods gives{{reform->ItemId - ReformGradeStep, 1}};
            ::Add(gives, ItemOf(reform->PriceType), reform->PriceValue);
            ::Add(gives, reform->ReqItemIdArray, reform->ReqItemValueArray);
            Add("reform", reform->ItemId, gives, {{reform->ItemId, 1}});
            // The sale price of a reformed item is derived from the price of its original and the
            // grade in its own id.
            const int32_t plainPrice = DBC_ItemData::GetData(reform->OriginalId, true)->SellPriceValue;
            Add("sale", reform->ItemId, {{reform->ItemId, 1}}, {{gold, GradedSellPrice(plainPrice, reform->ItemId)}});
        }
    }

    // A template, because exchange rules, recipes and crops are different row types with the same
    // column names. The average is draws times amount times chance: 2 draws of 3 pieces at 500 in
    // 10,000 give 0.3. `moreChance` is added to the chance and does not multiply it, so 0.05 would
    // raise that result to 0.6.
    template <class TableRow>
    static void AddFinds(Goods& gets, const TableRow& row, double moreChance = 0) {
        for (size_t i = 0; i < std::min(row.RareItemIdArray.size(), row.RareItemRateArray.size()); ++i)
            ::Add(gets, row.RareItemIdArray[i],
                  row.RareItemCnt * row.RareItemValueArray[i] *
                      (double(row.RareItemRateArray[i]) / row.RareItemRateMax + moreChance));
    }

    // Adds expeditions. The player pays gems for an extra expedition, and more gems to end it at once.
    void AddExpeditions(ExpeditionKind kind) {
        constexpr int64_t mostPoints = 100'000;
        // Walks through the point ranges by asking for the one that starts where the last one
        // ended. This needs `to` to be greater than `from`, or the loop would stay on one range.
        // It ends when no range is found or at `mostPoints`.
        for (std::optional<SeasonReward> finds = GetSeasonRewardByPoint(kind, 0); finds && finds->from < mostPoints;
             finds = GetSeasonRewardByPoint(kind, finds->to)) {
            Goods boxes;
            // Chances are in ten-thousandths, so 2 boxes at 2,500 count as 0.5. `chances` must
            // have an entry for each item.
            for (size_t i = 0; i < finds->items.size(); ++i)
                ::Add(boxes, finds->items[i].itemId, finds->items[i].count * finds->chances[i] / 10'000.0);
            Add("expedition", finds->id,
                {{gems, ExpeditionPoints::ExpeditionCashPrice + ExpeditionPoints::InstantExploreCashPrice}}, boxes);
        }
    }

    // Adds trades in which the player sows a crop and pays gems to ripen it at once, with and without a potion.
    void AddHurriedHarvest(const DBC_FarmData& farm) {
        Goods seed, harvest;
        // The price of a plant is spread over its harvests: 300 gold with a `LifeCnt` of 3 adds
        // 100 to one harvest. The minimum of 1 prevents a division by zero.
        const int32_t harvests = std::max(farm.LifeCnt, 1);
        if (farm.FarmType != Type_FarmType::ONETOONETYPE)
            ::Add(seed, ItemOf(farm.BuyPriceType), double(farm.BuyPriceValue) / harvests);
        ::Add(seed, farm.UseItemId, 1);
        ::Add(harvest, farm.GetItemIdArray, farm.GetItemValueArray);
        AddFinds(harvest, farm);
        Add("hurried harvest", farm.FarmId, Sum(seed, {{gems, farm.PassPriceValue}}), harvest);
        for (const int32_t potionId : farm.AmpouleItemIdArray) {
            const Row<DBC_ItemData> potion = DBC_ItemData::GetData(potionId, true);
            // Time reductions multiply one another, so two of 50 percent leave a quarter of the
            // growth time, not zero. What remains decides the gem price below.
            double seconds = farm.GrowthTime;
            Goods more = harvest;
            for (size_t i = 0; i < potion->BuffIDArray.size(); ++i) {
                const int32_t value = potion->BuffValueArray[i];
                const Row<DBC_BuffDesc> rule = DBC_BuffDesc::GetData(potion->BuffIDArray[i], true);
                if (rule->BuffType == Type_BuffType::FARMTIME_PERCENTAGE) seconds *= (100 - value) / 100.0;
                if (rule->BuffType == Type_BuffType::RARERATE) AddFinds(more, farm, value / 100.0);
                // For this type of buff `value` is an item id, not a percentage, and the amount is
                // the middle of the range: 1 to 2 pieces count as 1.5.
                if (rule->BuffType == Type_BuffType::FARMGETITEM)
                    ::Add(more, value, (rule->BuffFarmAddItemMinCnt + rule->BuffFarmAddItemMaxCnt) / 2.0);
            }
            const int32_t price = FarmPassPrice(float(seconds), farm.PassPriceValue, float(farm.GrowthTime));
            Add("hurried harvest with a potion", farm.FarmId, Sum(seed, {{gems, price}, {potionId, 1}}), more);
        }
    }

    // Adds two kinds of trades: giving a treat to get a pet, and giving a pet away to get its farewell presents.
    void AddPets() {
        for (const Row<DBC_PetData> pet : DBC_PetData::GetAll()) {
            Goods left;
            ::Add(left, pet->PetRewItemIdListArray, pet->PetRewItemValueListArray);
            // Converting the first factor to double keeps the final division from being cut to a
            // whole number. For example, 2 rounds of 5 pieces at 3 in 100 give 0.3, not 0. The
            // item list sets the loop's length, so the lists of values and rates must not be
            // shorter.
            for (size_t i = 0; i < pet->PetRewRareItemIdListArray.size(); ++i)
                ::Add(left, pet->PetRewRareItemIdListArray[i],
                      double(pet->PetRewRareItemLoopCnt) * pet->PetRewRareItemValueListArray[i] *
                          pet->PetRewRareItemRateListArray[i] / pet->PetRewRareItemRateMax);
            Add("farewell to pet", pet->PetId, {{pets + pet->PetId, 1}}, left);
        }
        for (const Row<DBC_ItemData> item : DBC_ItemData::GetAll())
            if (item->UseAloneType == Type_ItemUseAloneType::PETFOOD)
                Add("treat", item->ItemId, {{item->ItemId, 1}},
                    ExpectPet(*DBC_PetFoodType::GetData(item->UseAloneValue, true)));
    }

    // Returns the average number of each pet that one treat brings, as fractions of a pet. Grades
    // count from 1 and the arrays from 0, so a `PetGrade` outside 1 to 5 would read past the
    // arrays.
    static Goods ExpectPet(const DBC_PetFoodType& food) {
        const int32_t spawnRates[] = {food.PetSpawnRateGrade1, food.PetSpawnRateGrade2, food.PetSpawnRateGrade3,
                                      food.PetSpawnRateGrade4, food.PetSpawnRateGrade5};
        const int32_t catchRates[] = {food.PetCatchRateGrade1, food.PetCatchRateGrade2, food.PetCatchRateGrade3,
                                      food.PetCatchRateGrade4, food.PetCatchRateGrade5};
        // A double, so that the division by it below keeps its fraction. If no grade can spawn,
        // the empty result makes `Add` drop the treat.
        const double allRates = std::accumulate(std::begin(spawnRates), std::end(spawnRates), 0);
        if (allRates <= 0) return {};
        std::map<int32_t, int32_t> kinds;  // how many kinds of pets each grade has
        for (const Row<DBC_PetData> pet : DBC_PetData::GetAll()) ++kinds[pet->PetGrade];
        Goods caught;
        for (const Row<DBC_PetData> pet : DBC_PetData::GetAll()) {
            const size_t grade = size_t(pet->PetGrade) - 1;
            // The chance of a grade is split evenly among its kinds of pets, which is why they are
            // counted in a pass of their own first. For example, a spawn rate of 60 out of 100
            // shared by 3 kinds is 0.2 each, and a catch rate of 50 percent leaves 0.1.
            const double spawnChance = spawnRates[grade] / allRates / kinds[pet->PetGrade];
            ::Add(caught, pets + pet->PetId, spawnChance * catchRates[grade] / 100);
        }
        return caught;
    }

    // Adds a lucky box's trades: money for one or ten draws, tickets for ten draws, and mileage points for a prize.
    void AddCapsules(const DBC_LuckyBoxInfo& box) {
        const Goods any = ExpectPrize(box.LBId, false), special = ExpectPrize(box.LBId, true);
        // Ten draws contain `promised` special prizes and ordinary draws for the rest, so a
        // promise of 1 means 9 ordinary draws and 1 special. Without special prizes the promise
        // must be 0, or those draws would count as empty.
        const int32_t promised = special.empty() ? 0 : box.LBMustItemCnt;
        const Goods ten = Sum(Sum({}, any, 10 - promised), special, promised);
        // The cast below needs both enums to use the same numbers up to `HEART`. Boxes with a
        // later price type get no trade for money here, but can still have trades for tickets and
        // mileage.
        if (box.LBBuyPriceType <= Type_LBBuyPriceType::HEART) {
            const int32_t currency = ItemOf(Ref_PriceType(box.LBBuyPriceType));
            Add("capsule of", box.LBId, {{currency, DiscountedPrice(box.LBBuyPriceValue_1, box.SaleRate)}},
                Sum(any, {{mileage, box.GetMPointValue_1}}));
            Add("ten capsules of", box.LBId, {{currency, DiscountedPrice(box.LBBuyPriceValue_10, box.SaleRate)}},
                Sum(ten, {{mileage, box.GetMPointValue}}));
        }
        // Unlike the draws for money, the draws for tickets bring no mileage.
        if (box.LBTicketItemCnt > 0)
            Add("ten tickets for", box.LBId, {{box.LBTicketItemId, 10 * box.LBTicketItemCnt}}, ten);
        // A prize bought with mileage is certain, so its rate plays no part. `LBItemGrade` is used
        // directly as an index into the box's prices, so here grades count from 0.
        for (const Row<DBC_LBGoods> prize : DBC_LBGoods::GetAll())
            if (prize->LBId == box.LBId && box.MPointUse)
                Add("mileage prize", prize->LBRewardId,
                    {{mileage, box.MPointGradeValueArray[size_t(prize->LBItemGrade)]}},
                    {{prize->ItemId, prize->ItemValue}});
    }

    static Goods ExpectPrize(int32_t boxId, bool isSpecial) {
        Goods prizes;
        // Rates are weights, so the sums are divided by their total at the end: rates of 1 and 3
        // become chances of 0.25 and 0.75. If no prize qualifies, the result is empty, which is
        // how `AddCapsules` notices that a box has no special prizes.
        double rates = 0;
        for (const Row<DBC_LBGoods> prize : DBC_LBGoods::GetAll())
            if (prize->LBId == boxId && !prize->IsTestData && (prize->LBMustItem || !isSpecial)) {
                ::Add(prizes, prize->ItemId, double(prize->ItemValue) * prize->LBItemRate);
                rates += prize->LBItemRate;
            }
        return rates > 0 ? Sum({}, prizes, 1 / rates) : Goods();
    }
};

// An item's lowest cost and highest worth in gold. `source` names the trade that sets the cost, and `use` the trade
// that sets the worth.
struct Price {
    // These starting values mean "no known way to get it" and "no known use". An infinite cost
    // keeps a trade from looking profitable before its inputs have a price, and a worth of 0 adds
    // nothing to a trade's results.
    double cost = std::numeric_limits<double>::infinity(), worth = 0;
    std::string source, use;
};
using Prices = std::map<int32_t, Price>;

// `side` selects whether costs or worths are added up. The map is not const because looking up a
// new item inserts it with its starting values. The default `exceptId` of 0 leaves nothing out, as
// item ids are positive.
double Total(Prices& prices, const Goods& goods, double Price::* side, int32_t exceptId = 0) {
    double total = 0;
    for (const auto& [itemId, count] : goods)
        if (itemId != exceptId) total += prices[itemId].*side * count;
    return total;
}

// Shows costs for what the trade takes and worths for what it gives, the same sides that
// `FindCircle` compared. `source` and `use` name just the nearest trade, so the rest of the circle
// has to be followed from there.
std::string Describe(const Trade& trade, Prices& prices) {
    std::string text = Format("{0} gives more than it takes.", trade.name);
    for (const auto& [itemId, count] : trade.gives)
        text += Format("\n  takes {0:0.##} of {1}, which cost {2:0.##} each by {3}", count, itemId, prices[itemId].cost,
                       prices[itemId].source);
    for (const auto& [itemId, count] : trade.gets)
        text += Format("\n  gives {0:0.##} of {1}, which bring {2:0.##} each by {3}", count, itemId,
                       prices[itemId].worth, prices[itemId].use);
    return text;
}

}  // namespace

std::vector<Trade> ListTrades() { return TradeList().trades; }

// Updates the prices from every trade, again and again, until a trade makes a profit or the prices stop changing.
std::string FindCircle(const std::vector<Trade>& trades) {
    // A price must improve by more than this to count as a change. Otherwise rounding errors or
    // ever smaller steps could keep the loop running.
    constexpr double least = 1e-6;
    // Gold costs 1 and is worth 1. The updates below skip it, so the other prices have a fixed
    // unit.
    Prices prices{{gold, {1, 1, "itself", "itself"}}};
    // `std::exchange` clears the flag before a pass and tests its old value, so another pass
    // follows only if the last one changed a price. Repeating is necessary because a trade may
    // come before the one that prices its inputs.
    for (bool hasChanged = true; std::exchange(hasChanged, false);)
        for (const Trade& trade : trades) {
            const double cost = Total(prices, trade.gives, &Price::cost);
            const double worth = Total(prices, trade.gets, &Price::worth);
            // The margin of 0.01 percent absorbs rounding errors: for a cost of 10,000, a worth of
            // 10,000.5 passes and 10,002 is reported.
            if (worth > cost * 1.0001) return Describe(trade, prices);
            for (const auto& [itemId, count] : trade.gets) {
                // What the trade charges for one piece. For example, if 2 eggs and a milk cost 25 gold, and the milk is
                // worth 5, an egg costs 10.
                const double share = (cost - Total(prices, trade.gets, &Price::worth, itemId)) / count;
                // Costs can only fall. If an input has no known cost, `share` is infinite and this
                // test skips it, so the trade sets no price until a later pass.
                if (itemId == gold || share >= prices[itemId].cost - least) continue;
                prices[itemId].cost = share;
                prices[itemId].source = trade.name;
                hasChanged = true;
            }
            for (const auto& [itemId, count] : trade.gives) {
                // What the trade pays for one piece. For example, if the trade pays 25 gold for 2 eggs and a milk, and
                // the milk costs 5, an egg is worth 10.
                const double share = (worth - Total(prices, trade.gives, &Price::cost, itemId)) / count;
                // Worths can only rise. If another input has no known cost, `share` is minus
                // infinity and is skipped. The item's own cost is not part of the sum, so an item
                // that cannot be bought still gets a worth.
                if (itemId == gold || share <= prices[itemId].worth + least) continue;
                prices[itemId].worth = share;
                prices[itemId].use = trade.name;
                hasChanged = true;
            }
        }
    // A whole pass changed no price and found no profit, so no listed trade gains more than the
    // margin at these prices.
    return "";
}
