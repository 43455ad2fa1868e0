#include "data/GameTables.h"
#include "game/GameWindows.h"
#include "game/hud/CDHudDisplay.h"
#include "game/hud/VtUIPanelResultObjMgr.h"
#include "game/player/NewPlayer.h"
#include "game/server/VtDisplayResultInfo.h"
#include "generated/enums/eEtcDataType.h"
#include "generated/enums/Ref_ItemType.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/enums/Ref_RewardType.h"
#include "generated/net/farming.h"
#include "generated/net/items.h"
#include "generated/net/player.h"
#include "net/VtUtilMoney.h"

using testing::ElementsAre;

namespace {

class DisplayResult : public GameTables {
protected:
    // How many more icons of money and of items fly.
    static std::array<int, 2> Play(const VtDisplayResultInfo& info) {
        const auto count = [] {
            using enum Ref_RewardType;
            const auto of = [](Ref_RewardType type) {
                return VtUIPanelResultObjMgr::Get()->GetResultObjectCount(type);
            };
            return std::array{of(GOLD) + of(CASH) + of(HEART), of(ITEM)};
        };
        const std::array before = count();
        info.Play(false, glm::vec3(0));
        return {count()[0] - before[0], count()[1] - before[1]};
    }
    // Whether gold, cash, hearts and jewels wait for their icons.
    static std::vector<bool> Held() {
        const CDHudDisplay& hud = *CDHudDisplay::Get();
        std::vector<bool> held;
        for (const auto& value : {hud.Gold, hud.Cash, hud.Heart, hud.StarJewel})
            held.push_back(value->Status() == eVtHudStatus::HaveResultObj);
        return held;
    }

    GameWindows windows;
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
    VtUIWindow::ForceShowWindow(VtUIMode::WindowRoomTop().GetWindow());
    VtUIWindow::ForceShowWindow(VtUIMode::WindowMainMenu().GetWindow());
    me.Profile->AddPrice(1000, 5, 5, 3, 10);
    me.Inventory->AddStackItems({{2, 4}, {5, 9}});
    HarvestHeartRes reply;
    reply.money =
        UserMoney{.gold = 1000, .heart = 15, .starJewel = 2, .cashFree = 2'000'000'000, .cashPay = 2'000'000'000};
    reply.stackItemInventory.Make().added = {{7, Stack(1, 3)}, {8, Stack(3, 1)}, {9, Stack(4, 1)}};
    reply.stackItemInventory->updated = {{2, Stack(2, 6)}, {5, Stack(5, 8)}};
    VtDisplayResultInfo info;
    info.SetReward(reply);
    EXPECT_THAT(Held(), ElementsAre(false, true, true, false));
    EXPECT_THAT((std::array<int64_t, 4>{info.Heart, info.TotalHeart, info.Cash_Free, info.TotalCash_Pay}),
                ElementsAre(5, 15, 1'999'999'995, 2'000'000'000));
    EXPECT_THAT((std::array{info.ItemDic[1], info.ItemDic[2]}), ElementsAre(3, 2));
    EXPECT_EQ(info.StarJewel, -1);
    // Gold stayed, jewels went; item 3 has no icon, 4 no row, and there are fewer of 5 than before.
    EXPECT_THAT(Play(info), ElementsAre(2, 2));

    info.SetReward(PutAwayRemainedFoodRes());
    EXPECT_THAT(Play(info), ElementsAre(0, 0));
    EXPECT_EQ(info.TotalHeart, 15);

    info.SetMoney(
        UserMoney{.gold = 1000 + int64_t(INT32_MAX), .heart = 10, .starJewel = 4, .cashFree = 5, .cashPay = 5});
    EXPECT_THAT(Held(), testing::Each(true));
    EXPECT_THAT(Play(info), ElementsAre(0, 0));  // more gold than an icon can show, and jewels have none
    info.Clear();
    info.SetRewards({{VtDisplayResultInfo::HEART_KEY, 2}, {1, 4}});
    EXPECT_THAT(Play(info), ElementsAre(1, 1));
}

TEST(VtUtilMoney, BalancesAndRememberedPrices) {
    const UserMoney money{.gold = 7, .heart = 8, .starJewel = 9, .cashFree = 2'000'000'000, .cashPay = 2'000'000'000};
    EXPECT_EQ(VtUtil::GetTotalValueByPriceType(Ref_PriceType::CASH, money), 4'000'000'000);
    EXPECT_EQ(VtUtil::GetTotalValueByPriceType(Ref_PriceType::STARJEWEL, money), 0);
    EXPECT_EQ(VtUtil::GetCurrentPriceKey(eEtcDataType::MarketKeyword), "csp");
    EXPECT_EQ(VtUtil::GetEtcCurrentPrice(eEtcDataType::MarketKeyword, 1), 0);
}
