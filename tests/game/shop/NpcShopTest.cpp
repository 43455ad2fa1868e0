#include "core/tasks/VtTask.h"
#include "data/rules/NpcShopTerms.h"
#include "game/hud/CDMainMenu.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/shop/npc/CDShopNpc.h"
#include "game/shop/npc/CDShopNpcItem.h"
#include "game/shop/npc/VtRequestShopNpc.h"
#include "generated/enums/eVtLock.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_CmdResult.h"
#include "generated/net/shop.h"
#include "net/VtNetwork.h"
#include "standin/game/player/PlayerState.h"
#include "standin/game/trade/NpcShop.h"
#include "tests/game/GameTest.h"
#include "ui/common/VtUIGlobalCommon.h"
#include "ui/window/VtUIMode.h"

namespace {

// The price is the share of the wait that is left, rounded up, and stays between 1 and the full
// price. With 300 seconds for 7, a wait of 100 gives 7 * 100 / 300 = 2.33, so 3, and 900 is capped
// at 7.
TEST(NpcShopTerms, TheSkipPriceFallsWithTheWait) {
    DBC_ShopGoods goods;
    goods.StockTime = 300;
    goods.PassPriceValue = 7;
    for (const auto& [seconds, price] : {std::pair{100.0, 3}, {300.0, 7}, {0.01, 1}, {900.0, 7}, {0.0, 1}})
        EXPECT_EQ(NpcShopTerms::PassPrice(goods, seconds), price) << seconds;
    goods.StockTime = 0;
    EXPECT_EQ(NpcShopTerms::PassPrice(goods, 10), 1);
}

class NpcShop : public GameTest {
protected:
    void SetUp() override {
        LogIn(Account::Rich);
        Start();
    }
    static CDShopNpcItem& First() { return *CDShopNpc::Get()->GetShopNpcGoods().at(0); }
    static bool HasBadge() { return CDMainMenu::Get()->IsNewShopNpc(); }
    static int64_t Gold() { return CDUser::Mine()->Profile->Gold(); }
    // Adds free and paid cash, so a check holds whichever of the two a payment is taken from.
    int64_t ServerCash() { return Player().info->gameData->cashFree + Player().info->gameData->cashPay; }
    void BuyFirst() {
        Play(R"(open Shop_Npc
                tap Shop_Npc/Goods/Name
                tap invenroty_popup_info/Buy
                wait 4)");
    }
    void Skip(int seconds) { Play("skip " + std::to_string(seconds) + "\nwait 1"); }
    int StockTime() { return First().GetShopGoodsData()->StockTime; }
};

TEST_F(NpcShop, TheBadgeTellsOfGoodsThatCameBack) {
    EXPECT_TRUE(HasBadge());
    BuyFirst();
    EXPECT_TRUE(First().IsWaiting());
    Play("tap Shop_Npc/Close\nrestart");
    EXPECT_FALSE(HasBadge());
    EXPECT_TRUE(First().IsWaiting());

    // The sold-out goods come back while the shop is closed, and the badge appears.
    Skip(StockTime());
    EXPECT_FALSE(First().IsWaiting());
    EXPECT_TRUE(HasBadge());
    // The shop hasn't been opened since the goods came back, so another restart must not clear the
    // badge.
    Play("restart");
    EXPECT_TRUE(HasBadge());
}

// The wait runs out while the question about paying is still open, so both must go by themselves.
// The one check of the cash at the end covers both halves: only the second skip, which was
// confirmed, may have cost anything.
TEST_F(NpcShop, ASkippedWaitIsPaidOnlyWhileTheGoodsAreWaiting) {
    BuyFirst();
    const int64_t cash = ServerCash();
    Play("tap Shop_Npc/Wait/Time");
    Skip(StockTime());
    Play("expect !Cash_Pay_Ask\nexpect !Shop_Npc/Wait");
    EXPECT_FALSE(HasBadge());

    Play("tap Shop_Npc/Goods/Name\ntap invenroty_popup_info/Buy\nwait 4");
    const int32_t price = First().CurrentPassPrice();
    Play("tap Shop_Npc/Wait/Time\ntap Cash_Pay_Ask/Ok\nexpect !Shop_Npc/Wait");
    EXPECT_EQ(ServerCash(), cash - price);
}

TEST_F(NpcShop, GoodsThatTheServerKnowsSoldOutAreNotPaid) {
    const int64_t gold = Gold();
    Server().Spoil<BuyGoodsReq>({.refuse = Ref_CmdResult::NIMBO_NOTEXISTDATA});  // the server has new goods already
    BuyFirst();
    Play("tap Shop_Stock_Time_Error/One\nexpect !invenroty_popup_info\ntap Shop_Npc/Close");

    const int32_t goodsId = First().ShopGoodsID();
    // Only the server learns of this purchase. The client still offers the goods, and finds out
    // about the wait through the refusal.
    ChangePlayer([&](RequestContext& context) {
        FindNpcOffer(context, goodsId).prevBuyTime = context.now.ToUnixMilliseconds();
    });
    BuyFirst();
    Play("expect Shop_Stock_Time_Error");
    EXPECT_TRUE(First().IsWaiting());
    EXPECT_EQ(Gold(), gold);
}

TEST_F(NpcShop, NothingIsPaidForTheGoodsOfADayThatIsOver) {
    const int64_t hearts = CDUser::Mine()->Profile->Heart(), gold = Gold();
    Play("open Shop_Npc\ntap Shop_Npc/Refresh\nskip 86400\nwait 2\ntap Npcshop_Refresh_Ask/Ok\nwait 2");
    EXPECT_EQ(CDUser::Mine()->Profile->Heart(), hearts);

    // The player confirms the refresh just before the day ends. The request reaches the server on the next day.
    const TimeSpan left = CDShopNpc::Get()->UpdateTime() - VtNetwork::CalculateServerKstNow();
    // Rounding down keeps the skip from crossing into the next day. If 5000.4 seconds are left, it
    // skips 4990, and the second that Skip waits leaves 9.4. The server's clock, moved 10 seconds
    // ahead, is then already in the new day.
    Skip(int(std::chrono::floor<std::chrono::seconds>(left).count()) - 10);
    Play("tap Shop_Npc/Refresh");
    Server().clockAhead += std::chrono::seconds(10);
    Play("tap Npcshop_Refresh_Ask/Ok\nwait 10");
    EXPECT_EQ(CDUser::Mine()->Profile->Heart(), hearts);

    Play("tap Shop_Npc/Goods/Name");
    CDShopNpc::Get()->SetShopNpcGoods(List<UserNpcShopItem>::Empty(), VtNetwork::CalculateServerUtcNow());
    Play("tap invenroty_popup_info/Buy\ntap Shop_Stock_Time_Error/One\nexpect !invenroty_popup_info");
    EXPECT_EQ(Gold(), gold);
}

TEST_F(NpcShop, EachDayBringsNewGoodsEvenAfterAFailure) {
    BuyFirst();
    Play("tap Shop_Npc/Close");
    const Date first = CDShopNpc::Get()->UpdateTime();
    const auto skipToRefresh = [this] {
        const TimeSpan left = CDShopNpc::Get()->UpdateTime() - VtNetwork::CalculateServerKstNow();
        // Rounding up and adding a second lands just past the change: 100.2 seconds left become
        // 102.
        Skip(int(std::chrono::ceil<std::chrono::seconds>(left).count()) + 1);
        Play("wait 10");
    };
    Server().clockAhead -= std::chrono::seconds(2);  // the device's clock runs ahead
    skipToRefresh();
    EXPECT_TRUE(HasBadge());
    EXPECT_FALSE(CDShopNpc::Get()->CheckIsUpdateNow());

    AllowError("npcshopgoods");
    AllowError("GetNpcShopGoods");
    Server().Spoil(GetNpcShopGoodsReq().GetUrl(), {.refuse = Ref_CmdResult::NOT_ENOUGH_PRICE});
    skipToRefresh();
    // The refused delivery is still due, yet the time of the next one has moved on by a day for
    // each skip.
    EXPECT_TRUE(CDShopNpc::Get()->CheckIsUpdateNow());
    EXPECT_EQ(CDShopNpc::Get()->UpdateTime(), first + std::chrono::days(2));
}

// The server takes the hearts although its answer gets lost. After the error the client must show
// the server's count, 4,990.
TEST_F(NpcShop, APaidDeliveryWithoutAnAnswerLoadsThePlayerAgain) {
    Play(R"(open Shop_Npc
            fail silent
            tap Shop_Npc/Refresh
            tap Npcshop_Refresh_Ask/Ok
            until QvGameServer_Error
            tap QvGameServer_Error/One
            until Room_Hud_Top/Heart 4,990)");
}

TEST_F(NpcShop, ADeliveryThatIsCutShortFreesTheInput) {
    Play("open Shop_Npc");
    const auto isLocked = [] { return VtUIGlobalCommon::Get()->IsGlobalInputLock(eVtLock::ShopNpcUpdateStockProcess); };
    VtTask::Request(VtRequest::_GetShopNpc_GoodsList(true, false, false));
    // Waits for the lock first, so that the window is closed in the middle of the delivery and not
    // before it began.
    Until(isLocked);
    Play("wait 0.5\nshot cart-delivery.png");
    VtUIMode::End(eVtUIMode::Shop_NPC);
    Play("wait 0.5");
    EXPECT_FALSE(isLocked());
    Play("open Shop_Npc\nexpect !Shop_Npc/Delivery\nexpect Shop_Npc/Goods/Name");
}

}  // namespace
