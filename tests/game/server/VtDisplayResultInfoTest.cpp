#include "data/GameTables.h"
#include "data/Neighbours.h"
#include "game/player/NewPlayer.h"
#include "game/server/VtDisplayResultInfo.h"
#include "generated/enums/eEtcDataType.h"
#include "generated/enums/Ref_ItemType.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/net/farming.h"
#include "generated/net/items.h"
#include "generated/net/player.h"
#include "net/VtUtilMoney.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// What the screen is asked to show.
struct Player final : HudDisplay, ResultObjects {
    std::vector<std::string> shown;

    void HaveResultObj(Ref_PriceType type) override { shown.push_back("hold " + std::to_string(int(type))); }
    void AddPrice(Ref_PriceType type, int64_t value, int64_t total, int32_t& index, bool, const glm::vec3&) override {
        shown.push_back(std::to_string(index++) + ": " + std::to_string(value) + " of " + std::to_string(total) +
                        " in " + std::to_string(int(type)));
    }
    void AddItem(int32_t item, int32_t count, int32_t& index, bool, const glm::vec3&) override {
        shown.push_back(std::to_string(index++) + ": " + std::to_string(count) + " x " + std::to_string(item));
    }
};

class DisplayResult : public GameTables {
protected:
    ~DisplayResult() override { Engine::Reset(); }

    Player player;
    std::vector<std::string> Play(const VtDisplayResultInfo& info) {
        info.Play(true, glm::vec3(0));
        return std::exchange(player.shown, {});
    }
};

UserStackItem Stack(int32_t itemId, int32_t count) {
    UserStackItem stack;
    stack.itemId = itemId;
    stack.count = count;
    return stack;
}

}  // namespace

TEST_F(DisplayResult, ShowsWhatAReplyBrings) {
    Open(R"(INSERT INTO ItemData (ItemId, IconId) VALUES (1, 'apple'), (2, 'pear'), (3, ''), (5, 'plum');
        INSERT INTO ItemType (Value) VALUES (0))");
    CDUser& me = NewPlayer();
    me.Profile->AddPrice(1000, 5, 5, 3, 10);
    me.Inventory->AddStackItems({{2, 4}, {5, 9}});
    HarvestHeartRes reply;
    reply.money =
        UserMoney{.gold = 1000, .heart = 15, .starJewel = 2, .cashFree = 2'000'000'000, .cashPay = 2'000'000'000};
    reply.stackItemInventory.Make().added = {{7, Stack(1, 3)}, {8, Stack(3, 1)}, {9, Stack(4, 1)}};
    reply.stackItemInventory->updated = {{2, Stack(2, 6)}, {5, Stack(5, 8)}};
    VtDisplayResultInfo info;
    info.SetReward(reply);
    EXPECT_THAT(std::exchange(player.shown, {}), ElementsAre("hold 1", "hold 2"));
    EXPECT_EQ(info.StarJewel, -1);
    // Gold stayed, jewels went; item 3 has no icon, 4 no row, and there are fewer of 5 than before.
    EXPECT_THAT(Play(info), ElementsAre("0: 5 of 15 in 2", "1: 3999999990 of 4000000000 in 1", "2: 3 x 1", "3: 2 x 2"));

    info.SetReward(PutAwayRemainedFoodRes());
    EXPECT_THAT(Play(info), IsEmpty());
    EXPECT_EQ(info.TotalHeart, 15);

    info.SetMoney(
        UserMoney{.gold = 1000 + int64_t(INT32_MAX), .heart = 10, .starJewel = 4, .cashFree = 5, .cashPay = 5});
    EXPECT_THAT(Play(info), ElementsAre("hold 0", "hold 10", "0: 1 of 4 in 10"));  // more gold than an icon can show
    info.Clear();
    info.SetRewards({{VtDisplayResultInfo::HEART_KEY, 2}, {1, 4}});
    EXPECT_THAT(Play(info), ElementsAre("0: 2 of 10 in 2", "1: 4 x 1"));
}

TEST(VtUtilMoney, BalancesAndRememberedPrices) {
    const UserMoney money{.gold = 7, .heart = 8, .starJewel = 9, .cashFree = 2'000'000'000, .cashPay = 2'000'000'000};
    EXPECT_EQ(VtUtil::GetTotalValueByPriceType(Ref_PriceType::CASH, money), 4'000'000'000);
    EXPECT_EQ(VtUtil::GetTotalValueByPriceType(Ref_PriceType::STARJEWEL, money), 0);
    EXPECT_EQ(VtUtil::GetCurrentPriceKey(eEtcDataType::MarketKeyword), "csp");
    EXPECT_EQ(VtUtil::GetEtcCurrentPrice(eEtcDataType::MarketKeyword, 1), 0);
}
