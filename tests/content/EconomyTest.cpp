// Checks that the table rows of all features fit together, so that gold is earned by playing and always has a use.
#include "data/rules/CraftMath.h"
#include "data/rules/Discount.h"
#include "data/rules/ExchangeTerms.h"
#include "data/rules/FarmMath.h"
#include "data/rules/ItemTerms.h"
#include "data/rules/MarketPrices.h"
#include "data/rules/PetMath.h"
#include "data/text/VtLanguage.h"
#include "engine/base/Members.h"
#include "generated/data/DBC_CraftingData.h"
#include "generated/data/DBC_DailyMissionInfoTable.h"
#include "generated/data/DBC_DailyMissionRewardTable.h"
#include "generated/data/DBC_FarmData.h"
#include "generated/data/DBC_FarmSlotData.h"
#include "generated/data/DBC_LBGoods.h"
#include "generated/data/DBC_LevelTable.h"
#include "generated/data/DBC_PetBuffInfo.h"
#include "generated/data/DBC_PetData.h"
#include "generated/data/DBC_PetEvolutionInfo.h"
#include "generated/data/DBC_PresentShopInfo.h"
#include "generated/data/DBC_QuestInfoTable.h"
#include "generated/data/DBC_ReformItemData.h"
#include "generated/data/DBC_RequestData.h"
#include "generated/data/DBC_SeasonShopSetInfo.h"
#include "generated/data/DBC_SeasonShopSetItem.h"
#include "generated/data/DBC_ShopGoods.h"
#include "generated/data/DBC_ShopSetInfo.h"
#include "generated/data/DBC_ZoneList.h"
#include "generated/enums/Ref_BuffDesc.h"
#include "generated/enums/Ref_ItemType.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/enums/Ref_RewardType.h"
#include "generated/enums/Type_ShopType.h"
#include "net/ShopSets.h"
#include "standin/game/trade/Market.h"
#include "tests/content/Trades.h"
#include "tests/data/GameTables.h"
#include "tests/game/ChangedRow.h"

namespace {

// Each test starts with a freshly opened world, whose tables it reads through GetAll and GetData.
class Economy : public GameTables {
protected:
    void SetUp() override { OpenWorld(); }
};

constexpr int32_t playerLevel = 1;  // the id that stands for the player's level in OpenDataIdArray

struct Fair {
    double level, gold, exp;
};

// A fair reward at a level: the gold that a player earns in ten minutes, and 6 percent of the level's experience.
Fair FairAt(int32_t level) {
    // Between these steps, the values lie on a straight line. Level 12 is 0.4 of the way from 10
    // to 15, so its fair reward is 500 + 0.4 * 200 = 580 gold and 60 + 0.4 * 105 = 102 experience.
    // From level 20 on, the gold stays at 1000. Callers must not pass a level above 60, the last
    // step.
    constexpr Fair steps[] = {{1, 50, 5},      {5, 250, 15},    {10, 500, 60},   {15, 700, 165},
                              {20, 1000, 325}, {30, 1000, 865}, {60, 1000, 4500}};
    // The search starts at the second step, so there is always a step before the result for the
    // line to start from. Level 1 finds the step of level 5 and gets exactly the values of the
    // first one.
    const Fair* next =
        std::ranges::find_if(steps + 1, std::end(steps), [&](const Fair& s) { return s.level >= level; });
    const Fair &from = next[-1], &to = *next;
    const double part = (level - from.level) / (to.level - from.level);
    return {double(level), std::lerp(from.gold, to.gold, part), std::lerp(from.exp, to.exp, part)};
}

// Expects a row's rewards to be worth 1/3 to 2.5 times a fair reward.
template <class TableRow>
void ExpectFair(const TableRow& row, int32_t level) {
    // The table has numbered columns for its three rewards. Putting them into an array lets one
    // loop handle them all.
    const std::tuple<Ref_RewardType, int32_t, int32_t, int32_t> rewards[] = {
        {row.RewType1, row.RewStatusValue1, row.RewItemId1, row.RewItemCnt1},
        {row.RewType2, row.RewStatusValue2, row.RewItemId2, row.RewItemCnt2},
        {row.RewType3, row.RewStatusValue3, row.RewItemId3, row.RewItemCnt3}};
    // These values count only for rewards. PricesToChooseFromAreWorthTheSame has higher ones of
    // its own, so a change here doesn't affect that test.
    constexpr double gem = 125, heart = 10;  // in gold
    double gold = 0, exp = 0;
    for (const auto& [type, amount, itemId, count] : rewards) {
        if (type == Ref_RewardType::GOLD) gold += amount;
        if (type == Ref_RewardType::CASH) gold += amount * gem;
        if (type == Ref_RewardType::HEART) gold += amount * heart;
        if (type == Ref_RewardType::EXP) exp += amount;
        // An item is worth what selling it brings, and not its price in the shop. Types of rewards
        // that aren't listed here add nothing.
        if (type == Ref_RewardType::ITEM) gold += DBC_ItemData::GetData(itemId, true)->SellPriceValue * count;
    }
    const Fair fair = FairAt(level);
    // A row must give gold or something worth gold, or experience. Without this line, an empty row
    // would pass, because the loop below skips values of 0.
    EXPECT_GT(gold + exp, 0);
    // Gold and experience are judged separately, and only if the row gives them, so a reward of
    // gold alone is fine. At level 1, fair means 50 gold and 5 experience, which allows 17 to 125
    // gold and 2 to 12 experience in whole numbers.
    for (const auto& [value, wanted] : {std::pair(gold, fair.gold), {exp, fair.exp}})
        if (value > 0) {
            EXPECT_GE(value, wanted / 3);
            EXPECT_LE(value, wanted * 2.5);
        }
}

}  // namespace

// FindCircle returns an empty text if there is no circle. Otherwise, the failure prints the text
// that it found.
TEST_F(Economy, NoCircleMakesGoldFromNothing) { EXPECT_EQ(FindCircle(ListTrades()), ""); }

// Shows that the test above can fail. Each change makes one kind of trade too good, and its
// ChangedRow ends with its block before the next change is planted.
TEST_F(Economy, PlantedCirclesAreFound) {
    // Lists the trades again for each case, because the list must contain the row that was changed
    // just before.
    const auto expectCircle = [](const char* what) { EXPECT_NE(FindCircle(ListTrades()), "") << what; };
    {
        const ChangedRow<DBC_PresentShopInfo> cake(1);
        cake.row.BuyPriceValue = 300;
        expectCircle("a gift that the stall sells for more");
    }
    {
        const ChangedRow<DBC_ShopSetInfo> cottage(1);
        cottage.row.BuyPriceValue = 400;
        expectCircle("a set that is sold piece by piece");
    }
    {
        const ChangedRow<DBC_FarmData> cabbage(824);
        cabbage.row.PassPriceValue = 1;
        expectCircle("a crop that gems ripen for less than it brings");
    }
    {
        const ChangedRow<DBC_LBGoods> planks(12);
        planks.row.ItemValue = 20;
        expectCircle("capsules that are worth more than their tickets");
    }
    {
        const ChangedRow<DBC_PetData> cat(1);
        cat.row.PetRewItemValueListArray = {30};
        expectCircle("a pet that leaves more than its treat costs");
    }
    {
        const ChangedRow<DBC_CraftingData> scissors(5154);
        scissors.row.ReqItemValueArray = {1};
        expectCircle("a recipe that pays with bought materials");
    }
}

// A player who buys a set and sells its pieces must lose gold. Otherwise, players could decorate their homes with a set
// for a while and get all their gold back.
TEST_F(Economy, NoSetPaysForItselfAtTheMarket) {
    for (const Row<DBC_ShopSetInfo> set : DBC_ShopSetInfo::GetAll()) {
        // The proceeds below are counted in gold, so a set with a price in another currency
        // couldn't be compared with them.
        ASSERT_EQ(set->BuyPriceType, Ref_PriceType::GOLD);
        int64_t proceeds = 0;
        for (const auto& [itemId, count] : ShopSets::GetItems(*set)) {
            // The conversion comes before the multiplication, so a large count can't overflow 32
            // bits.
            const int64_t price = int64_t(FairPrice(*DBC_ItemData::GetData(itemId, true))) * count;
            // The market's commission is taken from the price of all pieces of a kind together,
            // not from each single piece.
            proceeds += price - MarketPrices::GetCommission(price);
        }
        // The pieces may bring at most 80 percent of the discounted price, so a set that costs
        // 1000 gold may bring 800. Both sides are multiplied instead of divided, which keeps the
        // fraction from being rounded away.
        EXPECT_LE(proceeds * 100, DiscountedPrice(set->BuyPriceValue, set->SaleRate) * 80) << "set " << set->ShopSetId;
    }
}

// Discounts are rounded down to whole gems. If a discount had a fraction, players would save less than promised.
TEST_F(Economy, TheDiscountsOfPastSeasonsDivideThePrices) {
    for (const Row<DBC_SeasonShopSetItem> piece : DBC_SeasonShopSetItem::GetAll()) {
        const int32_t price = DBC_ItemData::GetData(piece->ItemId, true)->BuyPriceValue;
        const int32_t saleRate = DBC_SeasonShopSetInfo::GetData(piece->SeasonSetId, true)->SaleRate;
        // The product is taken first and then its remainder. A price of 50 with a discount of 30
        // percent gives 1500, which is 15 whole gems. A price of 55 gives 1650, or 16.5 gems, and
        // fails.
        EXPECT_EQ(price * saleRate % 100, 0) << "item " << piece->ItemId;
    }
}

// Experience is rounded down to whole points, so an effect of a few percent could bring beginners nothing.
TEST_F(Economy, EachEffectOnExperienceIsFeltAtItsLevel) {
    const auto levelOf = [](const auto& row) { return CountOf(playerLevel, row.OpenDataIdArray, row.OpenValueArray); };
    // An effect passes if at least one crop or recipe that opens no later than the item itself
    // brings at least one more point with it. With 5 percent, a row with 20 experience gives one
    // point more, but a row with 15 gives only 0.75, which is rounded down to nothing.
    const auto expectFelt = [&](const DBC_ItemData& item, Ref_BuffDesc kind, const auto& rows, const auto& gain) {
        const int32_t percent = CountOf(int32_t(kind), item.BuffIDArray, item.BuffValueArray);
        const auto isFelt = [&](const auto& row) {
            return levelOf(*row) > 0 && levelOf(*row) <= levelOf(item) && gain(row->UserExp, percent) > 0;
        };
        // Most checks end at the first condition: an item without this effect has 0 percent and
        // passes.
        EXPECT_TRUE(percent == 0 || std::any_of(rows.begin(), rows.end(), isFelt)) << "item " << item.ItemId;
    };
    for (const Row<DBC_ItemData> item : DBC_ItemData::GetAll()) {
        // BuffedFarmExp is used directly as the gain. BuffedCraftingExp returns the total with the
        // effect included, so the recipe's own experience has to be subtracted from it below.
        expectFelt(*item, Ref_BuffDesc::BN_FARMEXP, DBC_FarmData::GetAll(), BuffedFarmExp);
        expectFelt(*item, Ref_BuffDesc::BN_CRAFTEXP, DBC_CraftingData::GetAll(),
                   [](int32_t exp, int32_t percent) { return BuffedCraftingExp(exp, percent) - exp; });
    }
}

// Items for which FindForGuild finds no terms can't be given and are skipped. A gift that brings 0
// badges would cost the player an item for nothing.
TEST_F(Economy, EachGiftToTheGuildBringsABadge) {
    for (const Row<DBC_ItemData> item : DBC_ItemData::GetAll())
        if (ExchangeTerms::FindForGuild(item->ItemId))
            EXPECT_GT(ExchangeTerms::GetBadges(*item), 0) << "item " << item->ItemId;
}

// Tries each pet with each talent of the same grade, because the look depends on the pet and the
// effect on the talent. It is enough if one of the two changes at a step.
TEST_F(Economy, EachEvolutionOfAPetChangesItsLookOrItsTalent) {
    for (const Row<DBC_PetData> pet : DBC_PetData::GetAll())
        for (const Row<DBC_PetBuffInfo> talent : DBC_PetBuffInfo::GetAll()) {
            if (talent->PetBuffGrade != pet->PetGrade) continue;
            const int32_t looks[] = {pet->PetE1SkinId, pet->PetE2SkinId, pet->PetE3SkinId, pet->PetE4SkinId,
                                     pet->PetE5SkinId};
            // Steps count from 1 but the array from 0, so looks[step - 1] is the look at this step
            // and looks[step - 2] the one before. The loop starts at 2, the first step with a
            // predecessor. If LastPetEvolutionStep grows beyond 5, `looks` needs more entries.
            for (int32_t step = 2; step <= LastPetEvolutionStep; ++step)
                EXPECT_TRUE(looks[step - 1] != looks[step - 2] || GetPetBuffPresetId(talent->PetBuffId, step) !=
                                                                      GetPetBuffPresetId(talent->PetBuffId, step - 1))
                    << "pet " << pet->PetId << " with talent " << talent->PetBuffId << " at step " << step;
        }
}

TEST_F(Economy, RewardsAreFair) {
    for (const Row<DBC_QuestInfoTable> quest : DBC_QuestInfoTable::GetAll()) {
        // The checks in ExpectFair don't know which row they got. The trace adds it to their
        // messages.
        SCOPED_TRACE("quest " + std::to_string(quest->QuestId));
        // A quest may have no minimum level. It is then judged like one for level 1, where the
        // steps in FairAt begin.
        ExpectFair(*quest, std::max(quest->ReqMinLv, 1));
    }
    for (const Row<DBC_DailyMissionInfoTable> mission : DBC_DailyMissionInfoTable::GetAll()) {
        SCOPED_TRACE("mission " + std::to_string(mission->MissionId));
        ExpectFair(*mission, mission->ReqLevel);
    }
    for (const Row<DBC_DailyMissionRewardTable> day : DBC_DailyMissionRewardTable::GetAll()) {
        SCOPED_TRACE("a day's missions at level " + std::to_string(day->RewardLv));
        ExpectFair(*day, day->RewardLv);
    }
    for (const Row<DBC_RequestData> request : DBC_RequestData::GetAll()) {
        SCOPED_TRACE("request " + std::to_string(request->RequestId));
        ExpectFair(*request, request->RequestMinLv);
        // A request must also pay more than FairPrice for the items that it takes. Otherwise,
        // players would do better to sell them. Only the first reward counts here.
        EXPECT_GT(request->RewStatusValue1,
                  FairPrice(*DBC_ItemData::GetData(request->RequestItemId, true)) * request->RequestItemValue)
            << "the stall pays more";
    }
}

// Where players can choose the currency, the prices in all currencies are worth about the same. In the shop, a gem
// costs 250 gold, and ten hearts cost one gem.
TEST_F(Economy, PricesToChooseFromAreWorthTheSame) {
    const std::map<Ref_PriceType, double> inGold{
        {Ref_PriceType::GOLD, 1}, {Ref_PriceType::CASH, 250}, {Ref_PriceType::HEART, 25}};
    // Compares each further price with the first one, in gold: it must be worth between half and
    // twice as much. If the first price is 500 gold, 1 to 4 gems are accepted. A currency that
    // isn't in `inGold` makes at() throw, which fails the test.
    const auto expectSame = [&](const auto& currencies, const List<int32_t>& prices, const std::string& what) {
        // Starts at the second price and stops at the end of the shorter list. A row with a single
        // price offers no choice and passes.
        for (size_t i = 1; i < std::min(currencies.size(), prices.size()); ++i) {
            const double first = prices[0] * inGold.at(Ref_PriceType(currencies[0]));
            const double other = prices[i] * inGold.at(Ref_PriceType(currencies[i]));
            EXPECT_GE(other, first / 2) << what;
            EXPECT_LE(other, first * 2) << what;
        }
    };
    for (const Row<DBC_ZoneList> zone : DBC_ZoneList::GetAll())
        expectSame(zone->BuyPriceTypeArray, zone->BuyPriceValueArray, "zone " + std::to_string(zone->ZoneId));
    for (const Row<DBC_FarmSlotData> slot : DBC_FarmSlotData::GetAll())
        expectSame(slot->SlotOpenPriceTypeArray, slot->SlotOpenPriceValueArray,
                   "place " + std::to_string(slot->FarmSlotIndex));
}

// Collects all levels at which a normal shop item, a quest, a recipe or a zone opens, and then
// looks for each row of the level table in that set. A new row there thus needs something that
// opens at its level.
TEST_F(Economy, EachLevelOpensSomething) {
    std::set<int32_t> levels;
    const auto add = [&](const auto& row) {
        levels.insert(CountOf(playerLevel, row.OpenDataIdArray, row.OpenValueArray));
    };
    for (const Row<DBC_ShopGoods> goods : DBC_ShopGoods::GetAll()) {
        if (goods->ShopType != Type_ShopType::NORMALSHOP) continue;
        const Row<DBC_ItemData> item = DBC_ItemData::GetData(goods->ItemId, true);
        add(*ItemTerms::Of(*item));
        // For an item with a limit, the levels listed in LimitCntLevelArray count as well, since
        // reaching them is also something new for the player.
        if (item->IsLimit) levels.insert(item->LimitCntLevelArray.begin(), item->LimitCntLevelArray.end());
    }
    for (const Row<DBC_QuestInfoTable> quest : DBC_QuestInfoTable::GetAll()) levels.insert(quest->ReqMinLv);
    for (const Row<DBC_CraftingData> recipe : DBC_CraftingData::GetAll()) add(*recipe);
    for (const Row<DBC_ZoneList> zone : DBC_ZoneList::GetAll()) add(*zone);
    for (const Row<DBC_LevelTable> level : DBC_LevelTable::GetAll())
        EXPECT_TRUE(levels.contains(level->UserLevel)) << "level " << level->UserLevel;
}

// Players must never collect a material that is of no use.
TEST_F(Economy, EachMaterialHasAUse) {
    std::set<int32_t> used;
    const auto add = [&](const List<int32_t>& itemIds) { used.insert(itemIds.begin(), itemIds.end()); };
    for (const Row<DBC_CraftingData> recipe : DBC_CraftingData::GetAll()) add(recipe->ReqItemIdArray);
    for (const Row<DBC_ReformItemData> reform : DBC_ReformItemData::GetAll()) add(reform->ReqItemIdArray);
    for (const Row<DBC_ZoneList> zone : DBC_ZoneList::GetAll()) add(zone->ReqItemIdArray);
    for (const Row<DBC_FarmData> farm : DBC_FarmData::GetAll()) used.insert(farm->UseItemId);
    for (const Row<DBC_PetEvolutionInfo> steps : DBC_PetEvolutionInfo::GetAll())
        for (const auto& itemIds : {steps->PetEv1To2ItemIdListArray, steps->PetEv2To3ItemIdListArray,
                                    steps->PetEv3To4ItemIdListArray, steps->PetEv4To5ItemIdListArray})
            add(itemIds);
    for (const Row<DBC_ItemData> item : DBC_ItemData::GetAll())
        if (item->ItemType == Ref_ItemType::MATERIALITEM && item->IsShow)
            EXPECT_TRUE(used.contains(item->ItemId)) << "item " << item->ItemId;
}

// Players search for items by name, so two items must not have the same name.
TEST_F(Economy, EachItemHasOneNameOfItsOwn) {
    for (const auto language : {VtLanguage::_Eng, VtLanguage::_Jpn, VtLanguage::_Kor}) {
        VtLanguage::CurrentLanguage = language;
        // Opens the world again after the language has changed, because SetUp opened it before
        // this loop chose one. Names are compared only within one language.
        OpenWorld();
        std::map<std::string, int32_t> named;
        for (const Row<DBC_ItemData> item : DBC_ItemData::GetAll()) {
            if (!item->IsShow) continue;
            // emplace keeps an existing entry, so for a repeated name `first` points to the
            // earlier item. The message can then give the ids of both.
            const auto [first, isNew] = named.emplace(item->GetName(), item->ItemId);
            EXPECT_TRUE(isNew) << item->ItemId << " is called " << first->first << ", as is " << first->second;
        }
        // A recipe has to be called like the first item that it makes, in each of the languages.
        for (const Row<DBC_CraftingData> recipe : DBC_CraftingData::GetAll())
            EXPECT_EQ(recipe->GetName(), DBC_ItemData::GetData(recipe->GetItemIdArray[0], true)->GetName());
    }
}
