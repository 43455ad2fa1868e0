/*
 * Checks when offers pop up, what buying them does, and when they leave the list and the HUD.
 * Tests steer the offers from two sides: through the server's PromotionRecord, whose offeredFrom
 * lets offers appear, or by handing made-up records straight to VtCashPromotionMgr when the
 * client's own rules are at stake. The rest deals with the welcome event for returning players and
 * with offers that come from the platform.
 */
#include "core/state/VtGameStatus.h"
#include "core/state/VtNetworkState.h"
#include "core/tasks/VtTask.h"
#include "game/analytics/TallyPlayManager.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/shop/CDShop.h"
#include "game/shop/promotion/CDWelcomeEventPromotion.h"
#include "game/shop/promotion/VtCashPromotionMgr.h"
#include "generated/enums/eVtGameStatus.h"
#include "generated/enums/eVtWindowType.h"
#include "standin/game/player/PlayerState.h"
#include "standin/game/trade/Promotions.h"
#include "tests/game/GameTest.h"
#include "ui/window/VtUIGlobalWindowMgr.h"

namespace {

using namespace std::chrono_literals;

class Promotion : public GameTest {
protected:
    // Opens the level-up window. When the player closes the window, an offer pops up.
    void RiseALevel() {
        LogIn(Account::Rich);
        Start();
        Player().Own<PromotionRecord>().offeredFrom = 1;
        Play("open Postbox_main\ntap Postbox_main/TakeAll\nuntil CHR_LevelUP_Result\nwait 3");
    }
    // Opens the list of offers from the HUD, and taps "Buy" on an offer.
    void BuyFromTheList(int32_t gold) {
        // Stops right after the tap on Buy, because the outcome depends on the gold: 1000 leads to
        // a sale, 0 to the question about missing gold. The popup of the login has to be left
        // before the HUD can be reached.
        Player().Own<PromotionRecord>().offeredFrom = 1;
        Player().info->gameData->gold = gold;
        Play(R"(until Popup_Event_sale/Buy
                back
                tap Room_Hud_LeftTop/Button
                tap Shop_EventSale_Main/Banner[2]
                tap Popup_Event_sale/Buy)");
    }
    // Starts the welcome event for players who come back after a long absence.
    void ComeBack() {
        LogIn(Account::Rich);
        ChangePlayer([](RequestContext& context) {
            // The tests below count on these 100 hours, which are 360000 seconds.
            context.player.Own<PromotionRecord>().welcomeEndTime = (context.now + 100h).ToUnixMilliseconds();
        });
    }
};

// Orders the offers against their ids, so a list sorted by orderNum can't be mistaken for one
// sorted by id. An endTime of 0 means no end, and since maxBuyCount is 2, a buyCount of 2 makes a
// sold-out offer.
UserPopupPromotion MakePromotion(int32_t id, int64_t endTime = 0, int32_t buyCount = 0) {
    UserPopupPromotion record;
    record.id = id;
    record.orderNum = -id;
    record.purchaseType = 1;
    record.productItemId = 4105;
    record.imageUrl = "promotion_roses.png";
    record.buyCount = buyCount;
    record.maxBuyCount = 2;
    record.endTime = endTime;
    return record;
}

TEST_F(Promotion, IsBoughtAtLoginUntilItIsSoldOut) {
    LogIn(Account::Rich);
    Player().Own<PromotionRecord>().offeredFrom = 1;
    const int64_t gold = Player().info->gameData->gold;
    Play("until Popup_Event_sale/Buy");
    Server().Spoil<BuyGoodsReq>({.refuse = Ref_CmdResult::INVALID_POPUP_PROMOTION_ID});  // the offer has just ended
    Play("tap Popup_Event_sale/Buy\nuntil CashPromotion_Finished\ntap CashPromotion_Finished/One");
    for (int i = 0; i < 3; ++i)
        Play("tap Popup_Event_sale/Buy\nuntil CashPromotion_Buy_Success\ntap CashPromotion_Buy_Success/One");
    Play(R"(expect Popup_Event_sale/Bought/Text 3/3
            tap Popup_Event_sale/Buy
            until CashPromotion_Finished_Count)");
    // Two offers come with the login. The one bought three times has reached its limit and no
    // longer counts, which leaves the other.
    EXPECT_EQ(VtCashPromotionMgr::Get()->promotionCount(), 1);
    EXPECT_LT(Player().info->gameData->gold, gold);
    EXPECT_EQ(CDUser::Mine()->Profile->Gold(), Player().info->gameData->gold);
}

// The answer gets lost while the level-up window is open, so the new login closes that window,
// which normally brings up an offer. The login must still get to the HUD.
TEST_F(Promotion, DoesNotStopALoginThatClosesALevelUp) {
    RiseALevel();
    Play(R"(tap CHR_LevelUP_Result/Share
            fail silent
            tap TimeLine_Write/Send
            until QvGameServer_Error
            tap QvGameServer_Error/One
            until Popup_Event_sale/Close
            wait 3
            tap Popup_Event_sale/Close
            until Room_Hud_Menu/Shop)");
}

TEST_F(Promotion, PopsUpAfterALevelUpAndCanBeBoughtThere) {
    RiseALevel();
    Play("hurry back");
    // Asks the window manager directly, so the hurried tap falls in the first moment of the popup,
    // when it must not buy anything yet.
    Until([] { return VtUIGlobalWindowMgr::Get()->IsShowWindow(eVtWindowType::Popup_Event_sale); });
    Play(R"(hurry tap Popup_Event_sale/Buy  # ignored, since it was meant for the village
            wait 2
            expect !CashPromotion_Buy_Success
            tap Popup_Event_sale/Buy
            until CashPromotion_Buy_Success)");
    EXPECT_EQ(Player().Own<PromotionRecord>().bought[3], 1);
    // The game asks the server for notices every minute. These requests must not pile up while the popup is open.
    Play("skip 70\nskip 70\nskip 70");
}

TEST_F(Promotion, ThatALevelUpHasBroughtIsStillListedAfterARestart) {
    RiseALevel();
    Play("back\nuntil Popup_Event_sale/Buy\nrestart\nuntil Popup_Event_sale/Buy");
    EXPECT_EQ(VtCashPromotionMgr::Get()->promotionCount(), 3);
}

// After a restart on the same day the offer is still listed but doesn't pop up. A day later it
// does, once the windows of the login bonus have been closed.
TEST_F(Promotion, CoversTheVillageOnceADay) {
    LogIn(Account::Rich);
    Player().Own<PromotionRecord>().offeredFrom = 1;
    Play("until Popup_Event_sale/Buy\nback\nrestart\nwait 5\nexpect !Popup_Event_sale");
    EXPECT_GT(VtCashPromotionMgr::Get()->promotionCount(), 0);
    Play(R"(skip 86400
            restart
            until LoginBonus_Result/Confirm
            tap LoginBonus_Result/Confirm
            tap LoginBonus_Weekly/Close
            until LoginBonus_Result/Confirm
            tap LoginBonus_Result/Confirm
            tap LoginBonus_Monthly/Close
            until Popup_Event_sale/Buy)");
}

TEST_F(Promotion, SellsWhatTheShopStillKeepsLocked) {
    BuyFromTheList(1000);
    Play("until CashPromotion_Buy_Success");
    EXPECT_EQ(Player().Own<PromotionRecord>().bought[2], 1);
}

TEST_F(Promotion, ListComesBackAfterTheGemShop) {
    BuyFromTheList(0);
    Play(R"(tap NotEnough_Gold/Ok
            wait 2
            tap Shop_Cash/Close
            until Shop_EventSale_Main)");
}

TEST_F(Promotion, ThatWasSoldOutForAWeekComesBackWithTheNext) {
    Start();
    PromotionRecord& record = Player().Own<PromotionRecord>();
    record.offeredFrom = 1;
    // Both offers are at their limits of 3 and 2. After 604800 seconds, which are seven days, just
    // one of them is back, since the other limit doesn't start anew with the week.
    record.bought = {{1, 3}, {2, 2}};
    Play("restart");
    EXPECT_EQ(VtCashPromotionMgr::Get()->promotionCount(), 0);
    Play("skip 604800\nrestart");
    EXPECT_EQ(VtCashPromotionMgr::Get()->promotionCount(), 1);
}

TEST_F(Promotion, AStalePriceIsMendedWhileThePopupHoldsTheQueue) {
    LogIn(Account::Rich);
    Start();
    Player().Own<PromotionRecord>().offeredFrom = 1;
    VtCashPromotionMgr::Get()->SetPromotion_Nimbo({MakePromotion(1)});
    // The server doesn't know this discount, so it refuses the first purchase. The popup was
    // requested as a task that is still running at that moment, so the right rate has to arrive
    // without waiting for the popup to end.
    CDShop::Get()->SetDisCountInfos({{4105, 50}});
    VtTask::Request(VtCashPromotionMgr::Get()->_ShowCashPromotion());
    Play(R"(until Popup_Event_sale/Buy
            expect text:45
            tap Popup_Event_sale/Buy
            until Shop_Sale_Rate_Change
            tap Shop_Sale_Rate_Change/One
            expect !text:45
            tap Popup_Event_sale/Buy
            until CashPromotion_Buy_Success)");
}

TEST_F(Promotion, ListHoldsEachRunningOfferOnceInOrder) {
    Start();
    const int64_t now = VtNetworkState::CalculateServerUtcNow().ToUnixMilliseconds();
    VtCashPromotionMgr& promotions = *VtCashPromotionMgr::Get();
    // Offer 3 ended a millisecond ago and offer 4 is sold out, so both drop out. Offer 1 comes in
    // both lists and is kept once, with the buyCount of the second. The orderNum of -2 puts offer
    // 2 before offer 1, which has -1.
    promotions.SetLogin_Nimbo({MakePromotion(1, now + 9000), MakePromotion(2, now + 5000), MakePromotion(3, now - 1),
                               MakePromotion(4, 0, 2)});
    promotions.SetPromotion_Nimbo({MakePromotion(1, now + 9000, 1)});
    const std::vector<CashPromotionPtr> rows = promotions.GetLayoutScrollList();
    ASSERT_EQ(rows.size(), 3u);
    EXPECT_EQ(rows[0]->m_PromotionId, 2);
    EXPECT_EQ(rows[1]->m_BuyCount, 1);
    EXPECT_FALSE(rows[2]);  // an empty row, since the list always has at least three
    EXPECT_EQ(promotions.minExpireDate().ToUnixMilliseconds(), now + 5000);

    // This offer ends 5 seconds after now, so the wait of 6 leaves an open popup whose offer is
    // over.
    promotions.ShowWindowCashPromotion(rows[0]);
    Play(R"(until Popup_Event_sale/Buy
            wait 6
            tap Popup_Event_sale/Buy
            until CashPromotion_Finished)");
}

TEST_F(Promotion, LeavesTheHudWhenTheLastHasEnded) {
    Start();
    const int64_t now = VtNetworkState::CalculateServerUtcNow().ToUnixMilliseconds();
    // The first offer ends during the wait of 6 seconds, and the button has to stay for the
    // second. The skip brings the total to 66 seconds, past the end of both.
    VtCashPromotionMgr::Get()->SetLogin_Nimbo({MakePromotion(1, now + 4000), MakePromotion(2, now + 60'000)});
    Play(R"(wait 6
            expect Room_Hud_LeftTop/Promotions/Button
            skip 60
            until !Room_Hud_LeftTop/Promotions/Button)");
}

// The popup picked from the list has a Time element and the one at login doesn't, which tells the
// two apart. The last check makes sure that the list, opened before the reconnect, doesn't return
// either.
TEST_F(Promotion, AReconnectEndsThePopupThatWasChosenFromTheList) {
    LogIn(Account::Rich);
    Player().Own<PromotionRecord>().offeredFrom = 1;
    Play(R"(until Popup_Event_sale/Buy
            tap Popup_Event_sale/Close
            tap Room_Hud_LeftTop/Promotions/Button
            tap text:"가로등"
            until Popup_Event_sale/Time)");
    Player().Own<PromotionRecord>().shownDay = 0;  // so that the offer pops up again at the next login
    VtGameStatus::Set(eVtGameStatus::ReConnect);
    Until([] { return VtGameStatus::Get() == eVtGameStatus::PlayingTutorial; });
    Play(R"(until Popup_Event_sale/Buy
            wait 1
            expect !Popup_Event_sale/Time
            tap Popup_Event_sale/Close
            wait 1
            expect !Shop_EventSale_Main)");
}

TEST_F(Promotion, WithoutItsPictureIsSkipped) {
    Start();
    UserPopupPromotion record = MakePromotion(1);
    record.imageUrl = "missing.png";
    AllowError("missing.png");
    VtCashPromotionMgr::Get()->ShowWindowCashPromotion(std::make_shared<VtCashPromotionData>(record));
    Play("wait 16\nexpect !Popup_Event_sale\ntap Room_Hud_RightTop/Mail");
}

// Both links close the popup, but just the second may reach the platform. A check of the first
// four letters alone would let httpx through.
TEST_F(Promotion, LinkOpensTheWebViewOnlyForAWebAddress) {
    Start();
    UserPopupPromotion record = MakePromotion(1);
    record.viewPoint = int32_t(eCashPromotionShowType::LvUp);
    record.purchaseType = int32_t(eCashPromotionPurchaseType::LinkUrl);
    for (const char* link : {"httpx://news.example/", "https://news.example/"}) {
        record.linkUrl = link;
        VtCashPromotionMgr::Get()->ShowWindowCashPromotion(std::make_shared<VtCashPromotionData>(record));
        Play(R"(until Popup_Event_sale/Confirm
                tap Popup_Event_sale/Confirm
                wait 1
                expect !Popup_Event_sale)");
    }
    ASSERT_EQ(Platform().GetCalls("ShowInAppWebView").size(), 1u);
    EXPECT_EQ(Platform().GetCalls("ShowInAppWebView")[0].arguments[0].ToText(), "https://news.example/");
}

TEST_F(Promotion, WelcomeStepsOpenOneAtATimeWithTheGameDay) {
    Start();
    const Date now = VtNetworkState::CalculateServerKstNow();
    // The game day begins at 05:00 Korean time. At 03:00 the subtraction lands on 22:00 of the day
    // before, so the result is 05:00 of that day; at 14:00 it is 05:00 of the same day.
    const Date reset = ((now - 5h).StartOfDay() + 5h).KoreanToUtc();
    // Each case names the last step taken, when it was taken, and the steps that may open. A step
    // taken at the reset itself belongs to today and opens nothing, while one taken a minute
    // earlier opens the next. Even after 72 hours just one step opens. Nothing follows step 2, the
    // highest, or the unknown step 7.
    const struct {
        const char* last;
        std::optional<Date> claimed;
        std::vector<int32_t> open;
    } cases[] = {
        {"", {}, {0}},           {"0", reset, {}}, {"0", reset - 1min, {1}}, {"0", reset - 72h, {1}}, {"0", {}, {1}},
        {"2", reset - 1min, {}}, {"7", {}, {}}};
    for (const auto& [last, claimed, open] : cases) {
        GetWelcomeEventPromotionRes res;
        res.lastRewardCondition = last;
        for (const char* condition : {"0", "1", "2", "x"})
            res.promotionRewards.emplace_back().rewardCondition = condition;
        if (claimed) {
            res.dailyRewardHistory.emplace_back().rewardCondition = last;
            res.dailyRewardHistory.back().regTime = claimed->ToUnixMilliseconds();
        }
        CDWelcomeEventPromotion event;
        event.SetByNimbo(res);
        std::vector<int32_t> found;
        for (const auto& step : event.rewardInfoList())
            if (step->m_Ability) found.push_back(step->m_Comdition);
        EXPECT_EQ(found, open) << "after step " << last;
    }
}

TEST_F(Promotion, TheOpenWelcomeWindowFollowsTheDaysAndEndsWithTheEvent) {
    ComeBack();
    // A day after the first reward, the next one can be taken in the window that is still open.
    // The second skip brings the total to 386400 seconds, past the 360000 of the event.
    Play(R"(tap Quest_Event/Take
            until !Quest_Event/Take
            skip 86400
            until Quest_Event/Take
            skip 300000
            until !Quest_Event
            expect !Room_Hud_RightTop/Event/Button)");
}

TEST_F(Promotion, TheWelcomeEventLeavesTheHudWhenItEnds) {
    ComeBack();
    Play(R"(tap Quest_Event/Close
            expect Room_Hud_RightTop/Event/Button
            skip 360000
            until !Room_Hud_RightTop/Event/Button)");
}

TEST_F(Promotion, APersonalisedOfferShowsOnceAndSurvivesABrokenText) {
    Platform().offerCode = 1;
    // The outer text is valid JSON, but the offer inside it breaks off in the middle. The id 7
    // stands in the outer part, so it must still reach SetOfferHiddenToday.
    Platform().Answer("ShowLatestOffer", {.description = R"({"offer_id": 7, "offer": "{\"message\": {"})"});
    Play("wait 1");
    int answers = 0;
    for (int i = 0; i < 2; ++i) {
        // The callback has to run on the second call too, although the platform is asked only
        // once.
        TallyPlayManager::Instance().ShowLatestOffer([&] { ++answers; });
        Play("wait 1");
    }
    EXPECT_EQ(answers, 2);
    EXPECT_EQ(Platform().GetCalls("ShowLatestOffer").size(), 1u);
    Play(R"(shot offer.png
            tap Message/Go
            tap Message/NotToday
            tap Message/Close
            expect !Message/Go)");
    EXPECT_EQ(Platform().GetCalls("SetOfferHiddenToday").back().arguments, (Value::Items{7, true}));
}

}  // namespace
